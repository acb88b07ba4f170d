/*
 * Runs a backend on tiny tables of ranks, achievements, payouts, tasks, level rewards and one
 * rivalry, and gives tests short calls with which a player makes progress. Start is the way in: it
 * logs the player in, which starts the backend, and then registers the limited-use item. Achieve,
 * Report and Play each send one request through the inherited Call, signed over its fields in
 * order, and parse the answer with Read. Step sends nothing; it builds a task record to hand to
 * Report, which encrypts its request with Secret.
 */
using System.Threading.Tasks;
using Backend.Services;
using Backend.State;
using Veltrix.Achievement;

namespace Backend.Tests;

/// <summary>A backend with small tables of ranks and achievements, and a logged-in player who makes progress.</summary>
internal sealed class ProgressSession : PlayerSession
{
    /// <summary>
    /// The tables refer to these items by number in their ii elements: achievement 1 and the gift
    /// for rank 2 give Berries, and the first level of task 12 gives a Fox.
    /// </summary>
    public const int Berries = 2, Fox = 3;

    /// <summary>
    /// Each read builds a new TestContent, because a session disposes its content at the end and a
    /// shared one would be gone for the next session. The numbers depend on each other: the level
    /// reward with LRT 4 gives 120 points of type 1, which lies between the 100 of rank 2 and the
    /// 300 of rank 3, so for a new player it passes just the one rank that has a gift. The rivalry
    /// names task 13 in PlaceTasks, so that id must stay in the task table.
    /// </summary>
    private static TestContent SmallTables => new TestContent()
        .Add("server/Ranks.xml", """
            <ArrayOfUserRank xmlns="urn:quillhaven:service">
              <UserRank><RankID>1</RankID><Value>0</Value><PointTypeID>1</PointTypeID><GlobalRankID>1</GlobalRankID></UserRank>
              <UserRank><RankID>2</RankID><Value>100</Value><PointTypeID>1</PointTypeID><GlobalRankID>2</GlobalRankID></UserRank>
              <UserRank><RankID>3</RankID><Value>300</Value><PointTypeID>1</PointTypeID><GlobalRankID>3</GlobalRankID></UserRank>
              <UserRank><RankID>1</RankID><Value>0</Value><PointTypeID>8</PointTypeID><GlobalRankID>4</GlobalRankID></UserRank>
            </ArrayOfUserRank>
            """)
        .Add("server/Achievements.xml", """
            <Achievements>
              <Achievement ID="205368"/>
              <Achievement ID="1"><AR><a>2</a><p>6</p><ii>2</ii></AR><AR><a>5</a><p>5</p></AR></Achievement>
              <Achievement ID="2" Daily="true"><AR><a>10</a><p>2</p></AR></Achievement>
              <Achievement ID="3" Hours="2" Since="2026-01-01T00:00:00Z"><AR><a>10</a><p>2</p></AR></Achievement>
            </Achievements>
            """)
        .Add("server/Payouts.xml", """
            <Payouts>
              <Payout Module="Words" Points="10"><AR><a>5</a><p>2</p></AR></Payout>
              <Payout Module="Words" Points="100"><AR><a>50</a><p>2</p></AR><AR><a>1</a><p>5</p></AR></Payout>
            </Payouts>
            """)
        .Add("server/Tasks.xml", """
            <AchievementTasks>
              <Task ID="11" Group="21" Restarts="true"><Level Info="31" Count="3"><ATR><q>100</q><p>2</p></ATR></Level></Task>
              <Task ID="12" Group="22" CountsOnce="true">
                <Level Info="321" Count="1"><ATR><q>2</q><p>6</p><ii>3</ii></ATR></Level><Level Info="322" Count="3"><ATR><q>7</q><p>5</p></ATR></Level>
              </Task>
              <Task ID="13" Group="23" Restarts="true"><Level Info="331" Count="1"><ATR><q>9</q><p>5</p></ATR></Level></Task>
            </AchievementTasks>
            """)
        .Add("server/LevelRewards.xml", """
            <LevelRewards>
              <LevelReward>
                <GID>1</GID><LID>1</LID><LDID>1</LDID><LRT>4</LRT>
                <ARS><a>120</a><p>1</p></ARS><ARS><a>90</a><p>2</p></ARS><ARS><a>2</a><p>5</p></ARS>
              </LevelReward>
              <LevelReward><GID>1</GID><LID>1</LID><LDID>1</LDID><LRT>1</LRT><ARS><a>20</a><p>1</p></ARS><ARS><a>30</a><p>2</p></ARS></LevelReward>
              <LevelReward><GID>1</GID><LID>1</LID><LDID>1</LDID><LRT>2</LRT><ARS><a>5</a><p>1</p></ARS></LevelReward>
            </LevelRewards>
            """)
        .Add("server/RankGifts.xml", """<RankGifts><RankGift Rank="2"><AR><a>3</a><p>6</p><ii>2</ii></AR></RankGift></RankGifts>""")
        .Add("server/Players.xml", """
            <SuggestFriendListResponse>
              <Result>
                <PD><PairKey>activeWumble</PairKey><PairValue>1</PairValue></PD>
                <TP>50</TP><UID>00000000-0000-0000-0000-000000000001</UID><UDN>Hazel</UDN>
              </Result>
              <Result>
                <PD><PairKey>activeWumble</PairKey><PairValue>1</PairValue></PD>
                <TP>150</TP><UID>00000000-0000-0000-0000-000000000002</UID><UDN>Otto</UDN>
              </Result>
              <Result><TP>900</TP><UID>00000000-0000-0000-0000-000000000003</UID><UDN>Opal</UDN></Result>
            </SuggestFriendListResponse>
            """)
        .Add("server/Rivalries.xml", """
            <Rivalries>
              <Rivalry GameID="125" Key="highscore" Lowest="1000" Highest="2000" Since="2026-01-01T00:00:00Z" Hours="2" Pause="15" PlaceTasks="13"/>
            </Rivalries>
            """);

    /// <summary>
    /// Private, so that a session is made only by Start; a session that has not logged in has no
    /// Backend.
    /// </summary>
    private ProgressSession() : base(SmallTables)
    {
    }

    /// <summary>Starts with the small tables, or with those in another content folder.</summary>
    public static async Task<ProgressSession> Start(string? folder = null)
    {
        var session = new ProgressSession();
        // Must come first, since it sets Backend, whose State the next step writes to.
        await session.LogIn(folder);
        // Foxes have a limited number of uses, so that each has its own inventory entry.
        Ledger.SetItemUses(session.Backend.State, [(Fox, 1)]);
        return session;
    }

    /// <summary>
    /// The answer is an array because one achievement can hold several rewards, as achievement 1
    /// does with its two AR elements.
    /// </summary>
    public AchievementReward[] Achieve(int achievement) =>
        Read<AchievementReward[]>(Call(ServiceFamily.Achievement, "SetUserAchievementAndGetReward", ("achievementID", $"{achievement}")));

    /// <summary>
    /// All given tasks travel in one encrypted record. Call signs the field values it is given, so
    /// the signature covers the encrypted text and not the XML inside it.
    /// </summary>
    public AchievementTaskSetResponse[] Report(params AchievementTask[] tasks) => Read<ArrayOfAchievementTaskSetResponse>(Call(
        ServiceFamily.AchievementV2,
        "SetUserAchievementTask",
        ("achievementTaskSetRequest", Secret(new AchievementTaskSetRequest { AchievementTaskSet = tasks })))).AchievementTaskSetResponse;

    /// <summary>
    /// The owner is always this player, with the id written as text; related and points matter only
    /// to tests that set them.
    /// </summary>
    public AchievementTask Step(int task, string related = "", int points = 0) => new($"{Player}", task, related, 0, points, AchievementOwner.USER);

    /// <summary>
    /// The level and difficulty are fixed at 1, as in the table, so the kind of ending picks the
    /// row by its LRT. The table has rows for land 1 only; another land asks for a level without an
    /// entry.
    /// </summary>
    public ApplyRewardsResponse Play(LevelRewardType end, int land = 1) => Read<ApplyRewardsResponse>(Call(
        ServiceFamily.ContentV2,
        "ApplyRewards",
        ("request", XmlRecords.WriteText(new ApplyRewardsRequest { GameID = land, LevelID = 1, LevelDifficultyID = 1, LevelRewardType = end }))));

    /// <summary>
    /// Encrypts with the same Backend.Options.Secret that Call uses for signatures, so it works
    /// only once Start has logged in. The result is text that can be sent as a form field.
    /// </summary>
    public string Secret<T>(T record) => Veltrix.Web.TripleDES.EncryptUnicode(XmlRecords.WriteText(record), Backend.Options.Secret)!;
}
