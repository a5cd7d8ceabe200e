namespace Korvo.PlatformEventService;

using Korvo.Core.DataProvider;
using Korvo.Engine;

/// <summary>
/// A text on a banner. The key "date" is replaced by the event's dates, and the key "timer" by its remaining time.
/// </summary>
[IsBase]
public sealed class PlatformEventTextEntity(EventTextDTO data) : IComparable<PlatformEventTextEntity>
{
    public PlatformInGameEvent Parent { get; private set; }
    public PlatformEventTextEntity Self => this;
    public int Order => data.Order;
    public string LocalizationKey => data.TextKey;
    public RectContainer RectContainer { get; } =
        RectLayoutHelper.GetRectContainer(data.TextRectPosition, data.TextRectSize, sizeFactor: 1);
    public float TextSize => data.TextSize;
    public Color TopColor { get; } = ColorParser.GetColorFromARGB(data.ColorTop);
    public Color DownColor { get; } = ColorParser.GetColorFromARGB(data.ColorDown);
    public TextAlignmentType TextAlignmentType => data.TextAlignment;

    public bool IsDate => LocalizationKey == "date";
    public bool IsPlain => !IsDate && !IsTimer;

    /// <summary>The localization key, or an empty text for dates and timers.</summary>
    public string PlainKey => IsPlain ? LocalizationKey : "";
    public bool IsTimer => LocalizationKey == "timer";

    public void AddParentData(PlatformInGameEvent parent) => Parent = parent;

    public int CompareTo(PlatformEventTextEntity other) => Order.CompareTo(other.Order);
}

public enum TextAlignmentType
{
    bottomCenter,
    bottomLeft,
    bottomRight,
    center,
    centerLeft,
    centerRight,
    topCenter,
    topLeft,
    topRight,
}
