namespace Korvo.Game.Skins;

/// <summary>
/// A slot of a piece of gear for one type of customization, with its content. There are subclasses for colours and
/// patterns.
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
