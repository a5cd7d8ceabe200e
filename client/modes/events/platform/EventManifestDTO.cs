namespace Korvo.PlatformEventService;

using Newtonsoft.Json;

/// <summary>
/// The description of a banner, downloaded from the content host. Its content is not trusted: each name is checked with
/// <see cref="IsSafeFileName"/> before it is used as a file name.
/// </summary>
public sealed class EventManifestDTO
{
    [JsonProperty("event_id")]
    public string EventId;

    [JsonProperty("widget")]
    public EventWidgetDTO Widget = new();

    [JsonProperty("images")]
    public List<EventImageDTO> Images = [];

    [JsonProperty("texts")]
    public List<EventTextDTO> Texts = [];

    [JsonProperty("button_text")]
    public string ButtonKey;

    [JsonProperty("button_color")]
    public string ButtonColor;

    [JsonProperty("button_pos")]
    public string ButtonRectPosition;

    [JsonProperty("button_size")]
    public string ButtonRectSize;

    [JsonProperty("button_link_text")]
    public string ButtonLink;

    [JsonProperty("close_pos")]
    public string CloseButtonRectPosition;

    const int MaxNameLength = 100;

    /// <summary>Whether all names in the manifest are safe file names.</summary>
    [JsonIgnore]
    public bool HasSafeFileNames =>
        IsSafeFileName(EventId) && Images.Concat(Widget.Images).All(image => IsSafeFileName(image.ImageFileName));

    /// <summary>Whether the name is a safe file name. An unsafe one could lead to another folder.</summary>
    public static bool IsSafeFileName(string name) =>
        name is { Length: > 0 and <= MaxNameLength }
        && name[0] != '.'
        && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-' or '.');
}

public sealed class EventWidgetDTO
{
    [JsonProperty("images")]
    public List<EventImageDTO> Images = [];

    [JsonProperty("texts")]
    public List<EventTextDTO> Texts = [];
}

public sealed class EventImageDTO
{
    [JsonProperty("name")]
    public string ImageFileName;

    [JsonProperty("pos")]
    public string RectPosition;

    [JsonProperty("size")]
    public string RectSize;

    [JsonProperty("order")]
    public int Order;

    [Unused]
    [JsonProperty("animation")]
    public string animationId;
}

public sealed class EventTextDTO
{
    [JsonProperty("key")]
    public string TextKey;

    [JsonProperty("pos")]
    public string TextRectPosition;

    [JsonProperty("size")]
    public string TextRectSize;

    [JsonProperty("textSize")]
    public float TextSize;

    [JsonProperty("order")]
    public int Order;

    [JsonProperty("color_top")]
    public string ColorTop;

    [JsonProperty("color_down")]
    public string ColorDown;

    [JsonProperty("aligment")]
    public TextAlignmentType TextAlignment;
}
