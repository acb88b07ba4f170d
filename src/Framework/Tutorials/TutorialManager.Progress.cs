using System.Globalization;

namespace Veltrix.Tutorials;

// What the services keep of the lesson: the player's place in it, how often it was shown, and that it is done.
public partial class TutorialManager
{
    private ObjectStatus? mStatus;
    private PairData? mPairData;
    private bool mIsPairDataTaken;
    private bool mHasBegun;
    private int mTimesShown;

    /// <summary>The player's place in the lesson is known.</summary>
    public bool pIsReady => mIsPairDataTaken;

    /// <summary>Takes the kept place over. A lesson that has begun already goes on where it is.</summary>
    protected virtual void InitializePairDataValues()
    {
        if (_IsSavedStepToBeLoaded && !mHasBegun)
        {
            int kept = mPairData!.GetIntValue(_TutIndexKeyName, 0);
            mCurrentTutDBIndex = mCurrentTutIndex = kept > 0 && kept < _TutSteps.Length ? kept : 0;
        }
        if (mStatus != null)
        {
            mStatus.pIsReady = true;
        }
    }

    /// <summary>Keeps the player's place, if the present step is one to go on from.</summary>
    protected virtual void Save()
    {
        if (_Save && pStep is { _SaveProgress: true } && _TutIndexKeyName.Length > 0)
        {
            mPairData?.SetValueAndSave(_TutIndexKeyName, mCurrentTutIndex.ToString(CultureInfo.InvariantCulture));
        }
    }

    private void RequestPairData()
    {
        mStatus = Get<ObjectStatus>();
        if (WebService.pUserToken.Length == 0)
        {
            return;
        }
        PairDataConfig.pInstance.Load(_PairDataKey, (group, _) =>
        {
            mPairData = group;
            mTimesShown = group?.GetIntValue(_RecordIdxName, 0) ?? 0;
        });
    }

    private void NoteShown()
    {
        mTimesShown++;
        if (mCompletedTutorial || mTimesShown >= _MaxTimesToBeShown)
        {
            if (_Save)
            {
                UserState.AddTutorial(_TutIndexKeyName);
            }
            _TutorialCompleteEvent?.Invoke();
        }
        if (_Save && _RecordIdxName.Length > 0 && _MaxTimesToBeShown > 1)
        {
            mPairData?.SetValueAndSave(_RecordIdxName, mTimesShown.ToString(CultureInfo.InvariantCulture));
        }
    }
}
