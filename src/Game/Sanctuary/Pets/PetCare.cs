using System.Globalization;
using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>
/// What the player can do with the pet: one thing at a time, and nothing while the pet is busy. Items come from the inventory; food
/// is removed in the same request that saves its effect on the pet.
/// </summary>
public class PetCare : Component
{
    // Messages to the player; {0} is the pet's name.
    public LocaleString _FullText = new("{0} is full. Play a little first!");
    public LocaleString _AngryText = new("{0} is grumpy and doesn't want to play. Stroke it, or brush it.");
    public LocaleString _TiredText = new("{0} is too tired for that. Something to eat would help.");
    public LocaleString _SwimmingText = new("{0} is swimming. Wait until it is back on land.");
    public LocaleString _FoodText = new("{0} says: yum!");
    public LocaleString _BrushText = new("Hold the brush on {0}.");
    public LocaleString _BrushedText = new("{0} shines like a star.");
    public LocaleString _RopeText = new("Take the rope and pull!");
    public LocaleString _PulledText = new("{0} has won. It always does.");
    public LocaleString _StickText = new("{0} gnaws with all its teeth.");
    public LocaleString _GnawedText = new("{0} has left only crumbs.");
    public LocaleString _BallText = new("{0} is off!");
    public LocaleString _FetchedText = new("{0} has brought it back!");
    public LocaleString _LostText = new("Never mind: here is the ball again.");
    public LocaleString _FireText = new("{0} is proud of its fire.");
    public LocaleString _SmokeText = new("Only smoke so far. Fire takes practice!");
    public LocaleString _MissingText = new("That can't be found at the moment. Please try again later.");

    /// <summary>Effect on the pet's head when it likes something; <see cref="_Huff"/> is the one for when it doesn't.</summary>
    public SceneObject _Joy;
    public SceneObject _Huff;

    /// <summary>Highest level of the pet's fire skill.</summary>
    private const float MAX_FIRE_LEVEL = 3f;

    /// <summary>Fraction of its energy at which a pet that was full can eat again.</summary>
    private const float HUNGER_THRESHOLD = 0.95f;

    /// <summary>The player doesn't have to own a stick, because there are plenty in the forest.</summary>
    private static readonly ItemData mStick = new() { AssetName = "RS_DATA/petthings/ToyStick" };

    private static readonly Vector3 mThrowVelocity = new(0f, 4.5f, 7f);

    private bool mIsBusy;

    /// <summary>How often the games have been ended, to notice that it happened while a toy was loading.</summary>
    private int mEndCount;
    private PetBrush? mBrush;
    private ThrownBall? mBall;

    /// <summary>Receives the messages to the player.</summary>
    public Action<string>? pOnMessage { get; set; }

    /// <summary>The current pet, or null if it isn't in the scene.</summary>
    public static SanctuaryPet? pPet => SanctuaryManager.pCurPetInstance == null ? null : SanctuaryManager.pCurPetInstance;

    /// <summary>Whether the pet is fetching a ball.</summary>
    public bool pIsFetching => mBall != null;

    /// <summary>Returns the pet's name, or a general one if it has none yet.</summary>
    public static string GetPetName(SanctuaryPet pet) => pet.pData?.Name is { Length: > 0 } name ? name : "Your pet";

    public void Feed(ItemData food) => LoadAndUse(food, PetActions.EAT, (pet, model) =>
    {
        if (pet.DoEatFood(model, food))
        {
            mIsBusy = true;
            StartRoutine(FinishEating(pet, food));
        }
        else
        {
            Complain(pet, _FullText);
        }
    });

    public void Brush(ItemData brush)
    {
        if (mBrush != null)
        {
            EndGames();
            return;
        }
        LoadAndUse(brush, PetActions.BRUSH, (pet, model) =>
        {
            mBrush = model.Add<PetBrush>();
            mBrush.Begin(pet, () => Rejoice(pet, _BrushedText));
            ShowMessage(pet, _BrushText);
        });
    }

    public void PullRope(ItemData rope) => LoadAndUse(rope, PetActions.TOW, (pet, model) =>
    {
        // The grip is a separate object, because the pet deactivates it while it pulls, and the rope must stay active.
        new SceneObject("Grip", model.Transform).Add<SphereCollider>().Radius = 0.4f;
        pet._ActionDoneMessageObject = Owner;
        if (pet.SetTOW(model))
        {
            ShowMessage(pet, _RopeText);
        }
        else
        {
            Complain(pet, _AngryText);
        }
    });

    public void GiveStick() => LoadAndUse(mStick, PetActions.CHEWTOY, (pet, model) =>
    {
        pet._ActionDoneMessageObject = Owner;
        if (pet.DoChewToy(model))
        {
            ShowMessage(pet, _StickText);
        }
        else
        {
            Complain(pet, _AngryText);
        }
    });

    public void ThrowBall(ItemData ball) => LoadAndUse(ball, PetActions.FETCHBALL, (pet, model) =>
    {
        Transform? figure = AvAvatar.mTransform;
        if (figure == null || Refuses(pet))
        {
            Destroy(model);
            return;
        }
        model.Transform.Position = figure.TransformPoint(new Vector3(0.2f, 1.1f, 0.5f));
        mBall = model.Add<ThrownBall>();
        mBall.Throw(pet, figure.TransformDirection(mThrowVelocity), isFetched =>
        {
            mBall = null;
            if (isFetched)
            {
                pet.UpdateActionMeters(PetActions.FETCHBALL, 1f, doUpdateSkill: true, doSave: true);
                Rejoice(pet, _FetchedText);
            }
            else if (pet != null)
            {
                ShowMessage(pet, _LostText);
            }
        });
        ShowMessage(pet, _BallText);
    });

    public void BreatheFire()
    {
        SanctuaryPet? pet = PrepareAction(PetActions.SHOOTFIRE);
        if (pet != null && !Refuses(pet))
        {
            mIsBusy = true;
            pet.DoBreathAttack();
            StartRoutine(FinishBreathing(pet));
        }
    }

    /// <summary>Asks the player whether the pet should go to bed.</summary>
    public void PutToBed()
    {
        SanctuaryPet? pet = PrepareAction(PetActions.SLEEP);
        if (pet != null && SanctuaryManager.pInstance != null)
        {
            SanctuaryManager.pInstance.DoSleepPrompt(pet, sleepOnly: true);
        }
    }

    /// <summary>Ends the games that don't end by themselves.</summary>
    public void EndGames()
    {
        mEndCount++;
        if (mBrush != null)
        {
            Destroy(mBrush.Owner);
            mBrush = null;
        }
        if (mBall != null)
        {
            mBall.End(isFetched: false);
        }
        SanctuaryPet? pet = pPet;
        if (pet != null)
        {
            pet.SetTOW(null);
        }
    }

    /// <summary>Called by a message from the pet when a game is over.</summary>
    public void OnActionDone(PetActions action)
    {
        SanctuaryPet? pet = pPet;
        if (action == PetActions.TOW && pet != null)
        {
            Rejoice(pet, _PulledText);
        }
        else if (action == PetActions.CHEWTOY && pet != null)
        {
            pet.UpdateActionMeters(action, 1f, doUpdateSkill: true, doSave: true);
            Rejoice(pet, _GnawedText);
        }
    }

    protected override void OnFrame()
    {
        SanctuaryPet? pet = pPet;
        if (pet != null && pet.HasMood(Character_Mood.full) && pet.pData is { } data
            && pet.GetMeterValue(SanctuaryPetMeterType.ENERGY) <= HUNGER_THRESHOLD * SanctuaryData.GetMaxMeter(SanctuaryPetMeterType.ENERGY, data))
        {
            pet.SetMood(Character_Mood.full, false);
        }
    }

    protected override void OnDestroyed() => EndGames();

    /// <summary>
    /// Ends other games, and returns the pet if it can start the action now. Otherwise returns null, and tells the player if the pet
    /// swims or is tired.
    /// </summary>
    private SanctuaryPet? PrepareAction(PetActions action)
    {
        SanctuaryPet? pet = pPet;
        if (mIsBusy || pet == null || pet.pIsMounted || pet.pData is not { pIsSleeping: false } || pet.GetState() == Character_State.action)
        {
            return null;
        }
        if (pet.IsSwimming())
        {
            ShowMessage(pet, _SwimmingText);
            return null;
        }
        EndGames();
        if (pet.IsActionAllowed(action))
        {
            return pet;
        }
        pet.DoAction(null, Character_Action.userAction8);
        Complain(pet, _TiredText);
        return null;
    }

    /// <summary>Whether the pet refuses to play because it is angry; if so, shows that to the player.</summary>
    private bool Refuses(SanctuaryPet pet)
    {
        if (!pet.HasMood(Character_Mood.angry))
        {
            return false;
        }
        pet.DoAction(null, Character_Action.userAction8);
        Complain(pet, _AngryText);
        return true;
    }

    /// <summary>Loads an item's model and passes it to the callback, if the pet can still start the action then.</summary>
    private void LoadAndUse(ItemData item, PetActions action, Action<SanctuaryPet, SceneObject> useModel)
    {
        if (PrepareAction(action) == null)
        {
            return;
        }
        mIsBusy = true;
        int endCount = mEndCount;
        ResourceManager.LoadAssetFromBundle(item.AssetName, (inURL, inEvent, _, inObject, _) =>
        {
            if (!inEvent.IsFinal())
            {
                return;
            }
            mIsBusy = false;
            if (inObject is not SceneObject template)
            {
                if (this != null)
                {
                    pOnMessage?.Invoke(_MissingText.GetLocalizedString());
                }
                return;
            }
            // The player can put away the brush and the rope only while the bar is open.
            bool isCanceled = action is PetActions.BRUSH or PetActions.TOW && endCount != mEndCount;
            SanctuaryPet? pet = this == null || isCanceled ? null : PrepareAction(action);
            if (pet != null)
            {
                SceneObject model = Instantiate(template);
                BundleReference.Add(model, inURL);
                useModel(pet, model);
            }
            else
            {
                ResourceManager.Unload(inURL);
            }
        }, typeof(SceneObject));
    }

    /// <summary>Waits until the pet has eaten, then applies the effect of the food, and removes the food from the inventory with the same request.</summary>
    private IEnumerator FinishEating(SanctuaryPet pet, ItemData food)
    {
        yield return Wait.While(() => pet != null && pet.GetState() == Character_State.action);
        mIsBusy = false;
        if (pet == null || pet.pData is not { } data)
        {
            yield break;
        }
        pet.UpdateActionMeters(PetActions.EAT, 1f, doUpdateSkill: true, doSave: false);
        data.SaveDataReal(null, [new CommonInventoryRequest { ItemID = food.ItemID, Quantity = -1 }]);
        pet.SetMood(Character_Mood.full, pet.IsMeterFull(SanctuaryPetMeterType.ENERGY));
        Rejoice(pet, _FoodText);
    }

    /// <summary>Waits until the pet has breathed fire, then raises its fire skill.</summary>
    private IEnumerator FinishBreathing(SanctuaryPet pet)
    {
        yield return Wait.While(() => pet != null && pet.GetState() == Character_State.action);
        mIsBusy = false;
        if (pet == null || pet.pData is not { } data)
        {
            yield break;
        }
        float level = pet.GetSkillLevel(PetSkills.FIRE);
        pet.UpdateActionMeters(PetActions.SHOOTFIRE, 1f, doUpdateSkill: true, doSave: false);
        data.UpdateSkillData(nameof(PetSkills.FIRE), Math.Min(level + 1f, MAX_FIRE_LEVEL), save: true);
        Rejoice(pet, level < 1f ? _SmokeText : _FireText);
    }

    private void Rejoice(SanctuaryPet pet, LocaleString text)
    {
        ShowMessage(pet, text);
        ShowEffect(pet, _Joy);
    }

    private void Complain(SanctuaryPet pet, LocaleString text)
    {
        ShowMessage(pet, text);
        ShowEffect(pet, _Huff);
    }

    private void ShowMessage(SanctuaryPet pet, LocaleString text) =>
        pOnMessage?.Invoke(string.Format(CultureInfo.CurrentCulture, text.GetLocalizedString(), GetPetName(pet)));

    /// <summary>Shows an effect on the pet's head for two seconds.</summary>
    private static void ShowEffect(SanctuaryPet pet, SceneObject template)
    {
        Transform? head = pet.FindBoneTransform(pet.GetHeadBoneName());
        SceneObject effect = Instantiate(template, head == null ? pet.transform : head);
        effect.Transform.Rotation = Quaternion.Identity;
        Destroy(effect, 2f);
    }
}
