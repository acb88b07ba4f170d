namespace Veltrix.Tutorials;

public delegate void BlinkTextEvent(bool flag);

public delegate void WaitEndEvent();

public delegate void StepStartedEvent(int stepIdx, string? stepName);

public delegate void StepEndedEvent(int stepIdx, string? stepName, bool tutQuit);

public delegate void TutorialCompleteEvent();

public delegate void TutorialDialogShow(bool isShown);

/// <summary>How far a step is; it is done when as much is completed as there is.</summary>
public delegate void OnTutorialStepProgress(float completed, float max);
