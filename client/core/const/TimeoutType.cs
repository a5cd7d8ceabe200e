namespace Korvo.Const;

/// <summary>The popups with an option "do not show again", which hides them for a while.</summary>
public enum TimeoutType
{
    TimeStoneWarning = 0,
    LeaveBattle = 1,
    SkipDialog = 2,
    CustomizationDestroyWarning = 3,
    MergeStartFor100Sucess = 4,
    UseRuby = 5,
    RefferalsShortcut = 6,
}
