using System.Globalization;

namespace Veltrix.Tutorials;

// What the server saves of a tutorial: the player's current step, how often it was shown, and whether it is done.
public partial class TutorialManager
{
    private ObjectStatus? mStatus;
    private PairData? mPairData;
    private bool mIsPairDataLoaded;
    private bool mHasBegun;
    private int mTimesShown;

    /// <summary>Whether the saved progress has been loaded.</summary>
    public bool pIsReady => mIsPairDataLoaded;

    /// <summary>Continues from the saved step, unless the tutorial has already begun.</summary>
    protected virtual void InitializePairDataValues()
    {
        if (_IsSavedStepToBeLoaded && !mHasBegun)
        {
            int savedIndex = mPairData!.GetIntValue(_TutIndexKeyName, 0);
            mCurrentTutDBIndex = mCurrentTutIndex = savedIndex > 0 && savedIndex < _TutSteps.Length ? savedIndex : 0;
        }
        if (mStatus != null)
        {
            mStatus.pIsReady = true;
        }
    }

    /// <summary>Saves the current step, if the tutorial can be continued from there.</summary>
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

    /// <summary>
    /// Saves that the tutorial is done if the player has completed or skipped it, or if it was shown <see cref="_MaxTimesToBeShown"/>
    /// times. Otherwise it only counts this time.
    /// </summary>
    private void SaveCompletion()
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
