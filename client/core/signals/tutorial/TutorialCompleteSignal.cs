namespace Korvo.Core.Signals;

/// <summary>The script of a tutorial has ended.</summary>
public sealed class TutorialCompleteSignal(string tutorialQuestId) : IGameSignal
{
    /// <summary>Despite its name, the quest's own id. The id of the template is not part of this signal.</summary>
    public readonly string TutorialQuestId = tutorialQuestId;
}
