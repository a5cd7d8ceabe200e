namespace Korvo.Core.Signals;

/// <summary>The script of a tutorial has ended.</summary>
public sealed class TutorialCompleteSignal(string tutorialQuestId) : IGameSignal
{
    public readonly string TutorialQuestId = tutorialQuestId;
}
