namespace Korvo.UI;

/// <summary>Who comes first when the main screen is free: the smaller order, and of two equal ones who has waited longer.</summary>
public static class MainScreenOrder
{
    /// <summary>It has found nobody waiting, so that it may begin at once.</summary>
    public const int QuietMoment = int.MinValue;

    /// <summary>The clouds over the town, until they have parted.</summary>
    public const int Arrival = -100;
    public const int LevelUp = -50;
    public const int UntakenPiece = -1;
    public const int Lesson = 0;
    public const int Registration = 0;
    public const int Prompts = 10;
    public const int Dialog = 10;
    public const int MergeResult = 20;
    public const int DuelInvite = 30;
    public const int CraftOffer = 500;
}
