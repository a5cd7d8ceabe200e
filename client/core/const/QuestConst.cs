namespace Korvo.Const;

/// <summary>Constants of quest ids.</summary>
public static class QuestConst
{
    /// <summary>The ids of the quests that lead through the first steps of the game begin so.</summary>
    public const string HARD_TUTORIAL_ID_PREFIX = "quest_tutor_";
}
