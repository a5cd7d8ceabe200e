/*
 * Adds table data to a server event: the row found by EventId supplies the icon, shortcut widget
 * and popup message. The popup is due while the row names a message and no mark is stored in the
 * preferences. Showing it sets that mark, which outlives the event object, so a rebuilt event does
 * not open it again.
 */
namespace Korvo.Game.InGameEvents;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The services that events from the client's tables need.</summary>
public sealed class InGameEventContext(
    UIMessenger uiMessenger,
    CacheDataController cacheDataController,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
)
{
    public UIMessenger Messenger => uiMessenger;
    public CacheDataController Cache => cacheDataController;
    public ClientConfigs Configs => clientConfigs.Value;
}

/// <summary>An event whose shortcut and popup are described in the client's tables.</summary>
[IsBase]
public class ClientInGameEvent : BaseInGameEvent
{
    protected readonly InGameEventContext _context;

    public ClientInGameEvent(InGameEventDto record, bool isVisible, InGameEventContext context)
        : base(record, isVisible)
    {
        _context = context;
        // EventId is the VisualId if there is one, otherwise the record's own id, so events that
        // share a VisualId share a row. The base constructor has already stored the record that it
        // is read from.
        EventConfig = context.Configs.InGameEventsConfig.GetConfigOrDefault(EventId);
    }

    public override string ShortcutIconName => EventConfig.ShortcutIcon;

    /// <summary>The row of this event, or the default row. The rows of offers are in other tables.</summary>
    public InGameEventConfig EventConfig { get; protected init; }
    public virtual string ShortcutWidget => EventConfig.ShortcutWidgetKey;

    public virtual string GetPromoPopupMessage() => EventConfig.PromoPopupMessage;

    public override bool IsHaveShortcut => !string.IsNullOrEmpty(ShortcutWidget);

    [Unused]
    public ContentReference ShortcutWidgetFx => EventConfig.ShortcutFx;
    public string ActivityImage => EventConfig.ActivityImage.GetKeyOrEmpty();

    [Unused]
    public ContentReference ActivityParallax => EventConfig.ActivityParallax;
    public string DateLocalization => Localization.Text(EventConfig.DateLocalizationKey);

    public override bool IsNeedShowPopup() =>
        !string.IsNullOrEmpty(GetPromoPopupMessage()) && Prefs.GetInt(PromoMark) != 1;

    public override void ShowPromo()
    {
        // Stored before the message is raised, so that whoever handles the message can already
        // read the selected event.
        _context.Cache.AddCacheData(UIConst.SELECTED_IN_GAME_EVENT_CACHE_NAME, this);
        _context.Messenger.Raise(GetPromoPopupMessage());
        // Virtual: offers report to ShowOfferLogic here instead of setting the mark.
        EventPromoWasShowed();
    }

    public sealed class Factory : Factory<InGameEventDto, bool, ClientInGameEvent>;
}
