/*
 * Registers three web methods that keep lesson progress in two tables. GetLessonMastery and
 * SetLessonMastery read and write the mastery table, while SetLessonStatus writes only to
 * lessonResult. The rows belong to the calling user, whose id is taken from the call and not from
 * the posted XML. The tables are set up in AddTo before the methods that use them are registered.
 */
using Backend.Services;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Stores the players' results in lessons, and which lessons they have mastered.</summary>
internal sealed class LessonModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        // The steps depend on their order: the DROP needs the table from the second step, and the
        // last CREATE would fail while that table still exists.
        routes.State.Upgrade(
            "lessons",
            $"""
            CREATE TABLE mastery (
                user TEXT NOT NULL, activity INTEGER NOT NULL, lesson INTEGER NOT NULL,
                PRIMARY KEY (user, activity, lesson)) WITHOUT ROWID
            """,
            $"""
            CREATE TABLE lessonResult (
                user TEXT NOT NULL, activity INTEGER NOT NULL, lesson INTEGER NOT NULL, skill TEXT NOT NULL, level INTEGER NOT NULL,
                subLevel INTEGER NOT NULL, questions INTEGER NOT NULL, status INTEGER NOT NULL,
                PRIMARY KEY (user, activity, lesson, skill, level, subLevel)) WITHOUT ROWID
            """,
            // The status is part of the key, because right and wrong answers to a skill are sent as two results. The old table was
            // still empty.
            $"DROP TABLE lessonResult",
            $"""
            CREATE TABLE lessonResult (
                user TEXT NOT NULL, activity INTEGER NOT NULL, lesson INTEGER NOT NULL, skill TEXT NOT NULL, level INTEGER NOT NULL,
                subLevel INTEGER NOT NULL, questions INTEGER NOT NULL, status INTEGER NOT NULL,
                PRIMARY KEY (user, activity, lesson, skill, level, subLevel, status)) WITHOUT ROWID
            """);
        // A user without rows gets an empty lesson list, not an empty response.
        routes.Add(new WebMethod(ServiceFamily.Content, "GetLessonMastery", AuthenticationKind.Token, static call => ServiceResponse.Xml(new MasteryData
        {
            Lesson = [.. call.State.Query(
                $"SELECT activity, lesson FROM mastery WHERE user = {call.User!.Value.ToString()}",
                static row => new MasteryDataLesson { ActivityId = row.GetInt32(0), LessonId = row.GetInt32(1) })],
        })));
        routes.Add(new WebMethod(ServiceFamily.Content, "SetLessonMastery", static call =>
        {
            // A record without a lesson list counts as an empty one: nothing is written and the
            // answer is still true.
            foreach (MasteryDataLesson lesson in call.GetRecord<MasteryData>("contentXML").Lesson ?? [])
            {
                // The key spans the three columns, so sending a lesson twice leaves one row.
                // Lessons missing from the request keep their rows.
                call.State.Execute($"INSERT OR REPLACE INTO mastery VALUES ({call.User!.Value.ToString()}, {lesson.ActivityId}, {lesson.LessonId})");
            }
            return ServiceResponse.Xml(true);
        }));
        routes.Add(new WebMethod(ServiceFamily.Content, "SetLessonStatus", static call =>
        {
            foreach (LessonDataLesson lesson in call.GetRecord<LessonData>("contentXML").Lesson ?? [])
            {
                // A result with the same key replaces the stored one and isn't added to it: 5
                // questions followed by 3 leave 3. With a different status, both rows stay. A
                // missing skill address is stored as empty text, because the column refuses NULL.
                call.State.Execute(
                    $"""
                    INSERT OR REPLACE INTO lessonResult VALUES (
                        {call.User!.Value.ToString()}, {lesson.ActivityId}, {lesson.LessonId}, {lesson.SkillAddress ?? ""}, {lesson.Level},
                        {lesson.SubLevelId}, {lesson.NumQuestions}, {lesson.Status})
                    """);
            }
            return ServiceResponse.Xml(true);
        }));
    }
}
