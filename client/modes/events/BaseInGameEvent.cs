namespace Korvo.Game.InGameEvents;

using System.Globalization;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Tools;

/// <summary>
/// An event that lasts for some days. Whenever the list of events changes, all event objects except banners are created
/// again.
/// </summary>
[IsBase]
public class BaseInGameEvent : IComparable<BaseInGameEvent>
{
    protected DateTimeOffset _startDate;
    protected DateTimeOffset _endDate;
    protected InGameEventDto _serverData;

    /// <param name="record">Null until the server has listed the event.</param>
    public BaseInGameEvent(InGameEventDto record, bool isVisible)
    {
        _serverData = record;
        IsVisible = isVisible;
        UpdateTimestamps();
    }

    /// <summary>The id of this event alone.</summary>
    internal string RecordId => _serverData?.EventId;

    /// <summary>
    /// Identifies what is shown. Several events can share this id: all banners have the VisualId "platform".
    /// </summary>
    public string EventId => string.IsNullOrEmpty(VisualId) ? RecordId ?? "" : VisualId;
    public string VisualId => _serverData?.VisualId;
    public string MapRegionId => _serverData?.MapRegionId;
    public int SortOrder => _serverData?.SortOrder ?? 0;

    /// <summary>The last second of the event, in server time.</summary>
    public long EndTime => _serverData?.FinishDate ?? 0;
    internal InGameEventDto ServerData => _serverData;

    /// <summary>Whether the town has room for the shortcut of this event.</summary>
    public bool IsVisible { get; }
    public BaseInGameEvent Self => this;

    /// <summary>
    /// The first and the last day of the event, in the short format of the player's language, but without the year.
    /// </summary>
    public List<string> DateData => [GetDateWithoutYear(_startDate), GetDateWithoutYear(_endDate)];

    public virtual bool IsHaveShortcut => true;

    /// <summary>Banners have no icon. Other events read it from their tables.</summary>
    public virtual string ShortcutIconName { get; set; }
    public virtual int TimeLeft => Math.Max(0, TimeTools.GetSecondsUntil(_endDate));

    /// <summary>
    /// Converts the server's times to local ones. Starts from the server's record each time, so that corrections do not
    /// add up. The constructor calls this, so overrides must not use fields of their own.
    /// </summary>
    public virtual void UpdateTimestamps()
    {
        if (_serverData != null)
        {
            _startDate = TimeTools.GetLocalTime(_serverData.StartDate);
            _endDate = TimeTools.GetLocalTime(_serverData.FinishDate);
        }
    }

    /// <summary>Stores that the popup has been shown, so that it does not open automatically again.</summary>
    public virtual void EventPromoWasShowed() => Engine.Prefs.Set(PromoMark, 1);

    public virtual bool IsNeedShowPopup() => false;

    public virtual void ShowPromo() { }

    protected string PromoMark => "event_promo_" + RecordId;

    /// <summary>Events with a higher SortOrder come first.</summary>
    public virtual int CompareTo(BaseInGameEvent other) => other.SortOrder.CompareTo(SortOrder);

    static string GetDateWithoutYear(DateTimeOffset date)
    {
        var culture = (CultureInfo)Localization.Culture.Clone();
        var format = culture.DateTimeFormat;
        format.ShortDatePattern = format
            .ShortDatePattern.Replace(format.DateSeparator + "yyyy", "")
            .Replace("yyyy" + format.DateSeparator, "");
        return date.ToString("d", culture);
    }
}
