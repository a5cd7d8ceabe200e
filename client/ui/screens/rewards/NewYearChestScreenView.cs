namespace Korvo.UI;

/// <summary>Opens a chest that is part of the screen's template, instead of being loaded for the reward.</summary>
public class NewYearChestScreenView : BaseChestScreenView
{
    public const string OpenMessage = "ShowNewYearChest";
}
