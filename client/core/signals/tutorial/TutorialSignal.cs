namespace Korvo.Core.Signals;

/// <summary>The quest of a tutorial has started or ended.</summary>
public sealed class TutorialSignal(
    TutorialSignal.SignalType tutorialSignalType,
    string tutorialQuestId,
    string tutorialQuestUid,
    string tutorialVisualScript
) : IGameSignal
{
    public enum SignalType
    {
        Start = 0,
        End = 1,
    }

    public readonly SignalType TutorialSignalType = tutorialSignalType;
    public readonly string TutorialQuestId = tutorialQuestId;
    public readonly string TutorialQuestUid = tutorialQuestUid;

    /// <summary>The content address of the tutorial's script.</summary>
    public readonly string TutorialVisualScript = tutorialVisualScript;
}
