namespace Korvo.UI;

/// <summary>
/// The order in which elements of <see cref="MainScreenWaiter"/> get the main screen: the lowest value first. If two
/// are equal, the one that has waited longer comes first.
/// </summary>
public static class MainScreenOrder
{
    /// <summary>
    /// For the hints of <see cref="Tutorial.QuietMoments"/>. They are added to the queue only when it is empty, and
    /// must start at once.
    /// </summary>
    public const int QuietMoment = int.MinValue;

    /// <summary>The clouds over the city, until they have opened.</summary>
    public const int Arrival = -100;
    public const int LevelUp = -50;
    public const int UncollectedItem = -1;
    public const int Lesson = 0;
    public const int Registration = 0;
    public const int Prompts = 10;
    public const int Dialog = 10;
    public const int MergeResult = 20;
    public const int DuelInvite = 30;
    public const int CraftOffer = 500;
}
