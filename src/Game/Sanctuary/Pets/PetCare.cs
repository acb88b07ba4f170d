using System.Globalization;
using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>
/// What the player does with the pet: one thing after another, and none while the pet is busy. What it is given comes from the
/// inventory; food is used up in one call with what it does to the pet.
/// </summary>
public class PetCare : Component
{
    // What the player is told; {0} is the pet's name.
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

    /// <summary>Shown on the pet's head when it likes something, and when it doesn't.</summary>
    public SceneObject _Joy;
    public SceneObject _Huff;

    /// <summary>With the greatest level of its fire.</summary>
    private const float BEST_FIRE = 3f;

    /// <summary>A pet that has eaten its fill wants nothing until its energy has fallen to this share.</summary>
    private const float HUNGRY_AGAIN = 0.95f;

    /// <summary>Sticks lie everywhere in the forest, so nobody has to own one.</summary>
    private static readonly ItemData mStick = new() { AssetName = "RS_DATA/petthings/ToyStick" };

    private static readonly Vector3 mThrow = new(0f, 4.5f, 7f);

    private bool mIsBusy;
    private PetBrush? mBrush;
    private ThrownBall? mBall;

    /// <summary>Gets what the player is told.</summary>
    public Action<string>? pSay { get; set; }

    /// <summary>The present pet, if it is there.</summary>
    public static SanctuaryPet? pPet => SanctuaryManager.pCurPetInstance == null ? null : SanctuaryManager.pCurPetInstance;

    /// <summary>It is away after a ball.</summary>
    public bool pIsFetching => mBall != null;

    /// <summary>What to call a pet that may have no name yet.</summary>
    public static string NameOf(SanctuaryPet pet) => pet.pData?.Name is { Length: > 0 } name ? name : "Your pet";

    public void Feed(ItemData food) => Offer(food, PetActions.EAT, (pet, thing) =>
    {
        if (pet.DoEatFood(thing, food))
        {
            mIsBusy = true;
            StartRoutine(Eat(pet, food));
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
        Offer(brush, PetActions.BRUSH, (pet, thing) =>
        {
            mBrush = thing.Add<PetBrush>();
            mBrush.Begin(pet, () => Rejoice(pet, _BrushedText));
            Say(pet, _BrushText);
        });
    }

    public void PullRope(ItemData rope) => Offer(rope, PetActions.TOW, (pet, thing) =>
    {
        // Its grip is switched off while the pet pulls, the rope is not.
        new SceneObject("Grip", thing.Transform).Add<SphereCollider>().Radius = 0.4f;
        pet._ActionDoneMessageObject = Owner;
        if (pet.SetTOW(thing))
        {
            Say(pet, _RopeText);
        }
        else
        {
            Complain(pet, _AngryText);
        }
    });

    public void GiveStick() => Offer(mStick, PetActions.CHEWTOY, (pet, thing) =>
    {
        pet._ActionDoneMessageObject = Owner;
        if (pet.DoChewToy(thing))
        {
            Say(pet, _StickText);
        }
        else
        {
            Complain(pet, _AngryText);
        }
    });

    public void ThrowBall(ItemData ball) => Offer(ball, PetActions.FETCHBALL, (pet, thing) =>
    {
        Transform? figure = AvAvatar.mTransform;
        if (figure == null || Refuses(pet))
        {
            Destroy(thing);
            return;
        }
        thing.Transform.Position = figure.TransformPoint(new Vector3(0.2f, 1.1f, 0.5f));
        mBall = thing.Add<ThrownBall>();
        mBall.Throw(pet, figure.TransformDirection(mThrow), isFetched =>
        {
            mBall = null;
            if (isFetched)
            {
                pet.UpdateActionMeters(PetActions.FETCHBALL, 1f, doUpdateSkill: true, doSave: true);
                Rejoice(pet, _FetchedText);
            }
            else if (pet != null)
            {
                Say(pet, _LostText);
            }
        });
        Say(pet, _BallText);
    });

    public void BreatheFire()
    {
        SanctuaryPet? pet = Begin(PetActions.SHOOTFIRE);
        if (pet != null && !Refuses(pet))
        {
            mIsBusy = true;
            pet.DoBreathAttack();
            StartRoutine(Breathe(pet));
        }
    }

    /// <summary>Asks whether it shall go to bed.</summary>
    public void PutToBed()
    {
        SanctuaryPet? pet = Begin(PetActions.SLEEP);
        if (pet != null && SanctuaryManager.pInstance != null)
        {
            SanctuaryManager.pInstance.DoSleepPrompt(pet, sleepOnly: true);
        }
    }

    /// <summary>Ends what goes on until somebody ends it.</summary>
    public void EndGames()
    {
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

    /// <summary>The pet's message that a game is over.</summary>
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
            && pet.GetMeterValue(SanctuaryPetMeterType.ENERGY) <= HUNGRY_AGAIN * SanctuaryData.GetMaxMeter(SanctuaryPetMeterType.ENERGY, data))
        {
            pet.SetMood(Character_Mood.full, false);
        }
    }

    protected override void OnDestroyed() => EndGames();

    /// <summary>The pet, if it can begin something now.</summary>
    private SanctuaryPet? Begin(PetActions action)
    {
        SanctuaryPet? pet = pPet;
        if (mIsBusy || pet == null || pet.pIsMounted || pet.pData is not { pIsSleeping: false } || pet.GetState() == Character_State.action)
        {
            return null;
        }
        if (pet.IsSwimming())
        {
            Say(pet, _SwimmingText);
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

    /// <summary>Loads the model of something and gives it to the pet, if that still can begin something then.</summary>
    private void Offer(ItemData item, PetActions action, Action<SanctuaryPet, SceneObject> give)
    {
        if (Begin(action) == null)
        {
            return;
        }
        mIsBusy = true;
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
                    pSay?.Invoke(_MissingText.GetLocalizedString());
                }
                return;
            }
            SanctuaryPet? pet = this == null ? null : Begin(action);
            if (pet != null)
            {
                SceneObject thing = Instantiate(template);
                BundleUser.Add(thing, inURL);
                give(pet, thing);
            }
            else
            {
                ResourceManager.Unload(inURL);
            }
        }, typeof(SceneObject));
    }

    /// <summary>What it has eaten counts at the end of the meal, and is used up with that.</summary>
    private IEnumerator Eat(SanctuaryPet pet, ItemData food)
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

    /// <summary>With each try its fire gets better.</summary>
    private IEnumerator Breathe(SanctuaryPet pet)
    {
        yield return Wait.While(() => pet != null && pet.GetState() == Character_State.action);
        mIsBusy = false;
        if (pet == null || pet.pData is not { } data)
        {
            yield break;
        }
        float level = pet.GetSkillLevel(PetSkills.FIRE);
        pet.UpdateActionMeters(PetActions.SHOOTFIRE, 1f, doUpdateSkill: true, doSave: false);
        data.UpdateSkillData(nameof(PetSkills.FIRE), Math.Min(level + 1f, BEST_FIRE), save: true);
        Rejoice(pet, level < 1f ? _SmokeText : _FireText);
    }

    private void Rejoice(SanctuaryPet pet, LocaleString text)
    {
        Say(pet, text);
        Show(pet, _Joy);
    }

    private void Complain(SanctuaryPet pet, LocaleString text)
    {
        Say(pet, text);
        Show(pet, _Huff);
    }

    private void Say(SanctuaryPet pet, LocaleString text) => pSay?.Invoke(string.Format(CultureInfo.CurrentCulture, text.GetLocalizedString(), NameOf(pet)));

    /// <summary>Shows an effect on the pet's head, which ends by itself.</summary>
    private static void Show(SanctuaryPet pet, SceneObject template)
    {
        Transform? head = pet.FindBoneTransform(pet.GetHeadBoneName());
        SceneObject effect = Instantiate(template, head == null ? pet.transform : head);
        effect.Transform.Rotation = Quaternion.Identity;
        Destroy(effect, 2f);
    }
}
