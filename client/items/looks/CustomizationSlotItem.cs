namespace Korvo.Game.Skins;

/// <summary>
/// One place on a piece of equipment where its look can be changed, and what fills it. The class says which kind of
/// place.
/// </summary>
public class CustomizationSlotItem
{
    public string SlotIcon;
    public string ContentIcon;

    public bool IsNeedShowSlotIcon => string.IsNullOrEmpty(ContentIcon);
    public bool IsNeedShowContentIcon => !IsNeedShowSlotIcon;
}

public sealed class ColorCustomizationSlotItem : CustomizationSlotItem;

public sealed class PatternCustomizationSlotItem : CustomizationSlotItem;
