/*
 * Builds a complete scene around one pet for tests of SanctuaryPet. The constructor fills the
 * static rank and pet managers with fixed data, lets the caller adjust the type and the settings,
 * and then creates the fox with its bones and its record. The fox is not ready at that point: a
 * test can still change the record, and then calls InitFox. Messages of the fox end up in the
 * Events of the listener, and Wait moves the simulated time on.
 */
using Veltrix.Achievement;
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>A fox on the meadow that is the player's current pet, and a pet type with three ages and meters up to 100.</summary>
internal sealed class FoxStage : IDisposable
{
    public const int FOX = 11;

    private static readonly string[] Clips =
    [
        "Idle", "IdleSad", "IdleAngry", "IdleStand", "Walk", "Run", "Swim", "SwimIdle", "Jump01", "FlyIdle", "Refuse", "TugOWar", "GlassDownPetHead", "Sleep",
        "EatFireflyStanding01", "EatFireflyStanding02", "FlyForward", "FlyForwardGlide", "FlyForwardBoostFlap", "FlyBrake", "FlyTurnLeft",
        "FlyTurnRight", "BankingLeft", "BankingRight", "GainingAltitudeFlap", "Dive",
    ];

    public FoxStage(RaisedPetStage age = RaisedPetStage.ADULT, Action<SanctuaryPetTypeInfo, SanctuaryPetTypeSettings>? configure = null)
    {
        UserRankData.Init([new UserAchievementInfo { PointTypeID = 1, RankID = 1 }]);
        // The results are handed straight to the handler, as if the service calls had completed.
        // Point type 8 leads to rank 61, whose attributes in the next call set the limits of 100
        // for energy and happiness.
        UserRankData.WsGetEventHandler(AchievementService.GET_ALL_RANKS, ServiceEvent.COMPLETE, 1f, new ArrayOfUserRank
        {
            UserRank = [new() { PointTypeID = 1, GlobalRankID = 1 }, new() { PointTypeID = 8, GlobalRankID = 61 }],
        }, null);
        UserRankData.WsGetEventHandler(TempServices.GET_RANK_ATTRIBUTE_DATA, ServiceEvent.COMPLETE, 1f, new ArrayOfRankAttributeData
        {
            RankAttributeData = [new() { RankID = 61, Attributes = [new() { Key = "ENERGY", Value = "100" }, new() { Key = "HAPPINESS", Value = "100" }] }],
        }, null);
        Type = new()
        {
            _TypeID = FOX,
            _Name = "Fox",
            _Health = 100,
            _MinAgeToMount = 2,
            _AgeData = [new(), new() { _RunSpeed = 4f }, new() { _RunSpeed = 8f }, new()],
        };
        // Only energy changes by itself, while happiness and health have a rate of 0, so a test
        // can predict them. Towing costs 10 energy and eating returns 5. The factors for an angry
        // pet differ between riding and flying, which shows which of them was applied.
        Settings = new()
        {
            _Name = "Default",
            _UpdateFrequency = 1f,
            _Meters =
            [
                new() { _Type = SanctuaryPetMeterType.HAPPINESS, _DecreaseRate = 0f },
                new() { _Type = SanctuaryPetMeterType.ENERGY, _DecreaseRate = 2f },
                new() { _Type = SanctuaryPetMeterType.HEALTH, _DecreaseRate = 0f },
            ],
            _ActionMeterData =
            [
                new() { _ID = PetActions.TOW, _MeterType = SanctuaryPetMeterType.ENERGY, _Delta = -10f },
                new() { _ID = PetActions.EAT, _MeterType = SanctuaryPetMeterType.ENERGY, _Delta = 5f },
            ],
            _SpeedModifers = [new() { _Mood = Character_Mood.angry, _Mounted = 0.5f, _Flight = 0.25f }],
        };
        // This has to come before the data object and the fox are created, so that both see the
        // adjusted values.
        configure?.Invoke(Type, Settings);
        SanctuaryData data = new SceneObject("Sanctuary").Add<SanctuaryData>();
        (data._PetTypes, data._Settings) = ([Type], [Settings]);

        Fox = PetStage.AddCreature<SanctuaryPet>("Fox", Clips);
        // A parent has to stand before its children, because it is looked up by its path. For
        // "Main_Root/Head_J" the slash is at index 9: the parent is Main_Root, the name is Head_J
        // and the bone sits 1 above its parent. Main_Root has no slash and goes directly under the
        // fox.
        foreach (string bone in new[] { "Main_Root", "Main_Root/Head_J", "Main_Root/Hip_J", "Main_Root/AvatarConstraint_J" })
        {
            int end = bone.LastIndexOf('/');
            Transform parent = end < 0 ? Fox.transform : Fox.transform.Find(bone[..end])!;
            new SceneObject(bone[(end + 1)..], parent).Transform.LocalPosition = end < 0 ? default : Vector3.UnitY;
        }
        // Both receivers are the same object, so the two kinds of messages appear in one list in
        // the order in which they were sent.
        Fox._MessageObject = Listener.Owner;
        Fox._ActionDoneMessageObject = Listener.Owner;
        Record = new RaisedPetData { PetTypeID = FOX, pStage = age };
        SanctuaryManager.pCurPetData = Record;
        SanctuaryManager.pCurPetInstance = Fox;
    }

    public PetStage Meadow { get; } = new();

    public SanctuaryPetTypeInfo Type { get; }

    public SanctuaryPetTypeSettings Settings { get; }

    public SanctuaryPet Fox { get; }

    public RaisedPetData Record { get; }

    public FoxListener Listener { get; } = new SceneObject("Listener").Add<FoxListener>();

    /// <summary>Gives the fox its record and waits until it is ready.</summary>
    public void InitFox()
    {
        Fox.Init(Record, noHat: false);
        Wait(0.05f);
    }

    /// <summary>
    /// The quotient is rounded because a result just below a whole number would lose a step if it
    /// were cut off. 0.2 seconds are 4 steps; less than half a step does not advance the time at
    /// all.
    /// </summary>
    public void Wait(float seconds) => Meadow.Process.Advance(0.05f, (int)MathF.Round(seconds / 0.05f));

    /// <summary>Adds the player's figure, which can ride and fly.</summary>
    public static AvatarController AddPlayer()
    {
        // The figure stays inactive until its bone, its child and its state data are in place, so
        // the controller does not begin with a half-built figure.
        var figure = new SceneObject("Figure") { IsActive = false, Layer = 6 };
        AvatarController controller = figure.Add<AvatarController>();
        controller._FlyingBone = new SceneObject("FlyingBone", figure.Transform).Transform;
        _ = new SceneObject("Avatar", figure.Transform);
        controller._StateData = [new(), new() { _State = AvatarSubState.FLYING, _Gravity = 0f }];
        figure.IsActive = true;
        AvAvatar.pObject = figure;
        (AvAvatar.pState, AvAvatar.pSubState) = (AvatarState.IDLE, AvatarSubState.NORMAL);
        return controller;
    }

    public void Dispose() => Meadow.Dispose();
}

/// <summary>Records the messages that a pet sends.</summary>
public sealed class FoxListener : Component
{
    /// <summary>
    /// The entries join a word and the name of the pet or action, for example "ready Fox" or "done
    /// EAT", so that one comparison covers content and order.
    /// </summary>
    public List<string> Events { get; } = [];

    public void OnPetReady(SanctuaryPet pet) => Events.Add("ready " + pet.Name);

    public void OnUpdateActionMeters(PetActions action) => Events.Add("counts " + action);

    public void OnActionDone(PetActions action) => Events.Add("done " + action);

    public void OnDismount() => Events.Add("dismount");
}
