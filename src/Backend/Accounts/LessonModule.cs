using Backend.Services;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Keeps how players did in lessons, and which ones they have mastered.</summary>
internal sealed class LessonModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        routes.State.Upgrade(
            "lessons",
            $"CREATE TABLE mastery (user TEXT NOT NULL, activity INTEGER NOT NULL, lesson INTEGER NOT NULL, PRIMARY KEY (user, activity, lesson)) WITHOUT ROWID",
            $"CREATE TABLE lessonResult (user TEXT NOT NULL, activity INTEGER NOT NULL, lesson INTEGER NOT NULL, skill TEXT NOT NULL, level INTEGER NOT NULL, subLevel INTEGER NOT NULL, questions INTEGER NOT NULL, status INTEGER NOT NULL, PRIMARY KEY (user, activity, lesson, skill, level, subLevel)) WITHOUT ROWID",
            // Right and wrong answers to one skill come as two results. Nobody had any yet.
            $"DROP TABLE lessonResult",
            $"CREATE TABLE lessonResult (user TEXT NOT NULL, activity INTEGER NOT NULL, lesson INTEGER NOT NULL, skill TEXT NOT NULL, level INTEGER NOT NULL, subLevel INTEGER NOT NULL, questions INTEGER NOT NULL, status INTEGER NOT NULL, PRIMARY KEY (user, activity, lesson, skill, level, subLevel, status)) WITHOUT ROWID");
        routes.Add(new WebMethod(ServiceFamily.Content, "GetLessonMastery", static call => WebAnswer.Xml(new MasteryData
        {
            Lesson = [.. call.State.Query(
                $"SELECT activity, lesson FROM mastery WHERE user = {call.User!.Value.ToString()}",
                static row => new MasteryDataLesson { ActivityId = row.GetInt32(0), LessonId = row.GetInt32(1) })],
        })) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Content, "SetLessonMastery", static call =>
        {
            foreach (MasteryDataLesson lesson in call.GetRecord<MasteryData>("contentXML").Lesson ?? [])
            {
                call.State.Execute($"INSERT OR REPLACE INTO mastery VALUES ({call.User!.Value.ToString()}, {lesson.ActivityId}, {lesson.LessonId})");
            }
            return WebAnswer.Xml(true);
        }));
        routes.Add(new WebMethod(ServiceFamily.Content, "SetLessonStatus", static call =>
        {
            foreach (LessonDataLesson lesson in call.GetRecord<LessonData>("contentXML").Lesson ?? [])
            {
                call.State.Execute($"INSERT OR REPLACE INTO lessonResult VALUES ({call.User!.Value.ToString()}, {lesson.ActivityId}, {lesson.LessonId}, {lesson.SkillAddress ?? ""}, {lesson.Level}, {lesson.SubLevelId}, {lesson.NumQuestions}, {lesson.Status})");
            }
            return WebAnswer.Xml(true);
        }));
    }
}
