namespace Korvo.Const;

/// <summary>Constants of quest ids.</summary>
public static class QuestConst
{
    /// <summary>The start of the ids of all quests that belong to the first tutorial.</summary>
    public const string HARD_TUTORIAL_ID_PREFIX = "quest_tutor_";
}
