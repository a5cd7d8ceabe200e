namespace Korvo.Game.Skins;

/// <summary>
/// One place on a piece of equipment where its look can be changed, and what fills it. The class says which kind of
/// place.
/// </summary>
public class CustomizationSlotItem
{
    [Unused]
    public string SlotIcon;

    [Unused]
    public string ContentIcon;

    [Unused]
    public bool IsNeedShowSlotIcon => string.IsNullOrEmpty(ContentIcon);

    [Unused]
    public bool IsNeedShowContentIcon => !IsNeedShowSlotIcon;
}

[Unused]
public sealed class ColorCustomizationSlotItem : CustomizationSlotItem;

[Unused]
public sealed class PatternCustomizationSlotItem : CustomizationSlotItem;
