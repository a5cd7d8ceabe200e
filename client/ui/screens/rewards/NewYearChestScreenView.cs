namespace Korvo.UI;

/// <summary>The show of a chest that is a part of its screen's design.</summary>
public class NewYearChestScreenView : BaseChestScreenView
{
    public const string OpenMessage = "ShowNewYearChest";
}
