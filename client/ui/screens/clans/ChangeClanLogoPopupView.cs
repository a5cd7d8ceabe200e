/*
 * Edits a clan emblem through the logo storage, which holds the sign and colours being chosen. A
 * tapped element arrives as a message, is read from the cache and is passed to that storage, and
 * then the clan views are refreshed. SaveSettings sends the result to the server if the player has
 * a clan. If he has none, it just closes the window, and the choice stays in the logo storage,
 * where the form for a new clan reads it.
 */
namespace Korvo.UI.Windows;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Remote;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The editor for a clan's emblem: the sign, its colour, and the colour of the background. The emblem of a new clan is
/// passed back to the form. The emblem of an existing clan is saved here.
/// </summary>
public sealed class ChangeClanLogoPopupView : BaseWindow
{
    CacheDataController _cache;
    ClanLogoStorage _logos;
    ClansStorage _storage;
    ClansController _clans;
    TabStorage _tabs;
    Player _player;
    NotificationController _notifications;

    [Inject]
    void Construct(
        CacheDataController cache,
        ClanLogoStorage logos,
        ClansStorage storage,
        ClansController clans,
        TabStorage tabs,
        Player player,
        NotificationController notifications
    )
    {
        _cache = cache;
        _logos = logos;
        _storage = storage;
        _clans = clans;
        _tabs = tabs;
        _player = player;
        _notifications = notifications;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        // The type argument must match what is stored under the cache name, because the cached
        // element is read as that type.
        SubscribeToChoice<ClanLogoContent>(SELECT_CLAN_LOGO, UIConst.SELECTED_CLAN_LOGO, _logos.SelectLogo);
        SubscribeToChoice<ClanColorContent>(
            SELECT_CLAN_LOGO_COLOR,
            UIConst.SELECTED_CLAN_LOGO_COLOR,
            _logos.SelectLogoColor
        );
        SubscribeToChoice<ClanColorContent>(
            SELECT_CLAN_СREST_COLOR, // The C of "CREST" is a Cyrillic letter.
            UIConst.SELECTED_CLAN_CREST_COLOR,
            _logos.SelectCrestColor
        );
        // This choice changes which page of the editor is selected, not the emblem.
        SubscribeToChoice<CategoryItem>(
            MAIN_CATEGORY_SELECTED,
            UIConst.CLAN_LOGO_SELECTED_MAIN_CATEGORY_CACHE_NAME,
            tab => _tabs.ClanLogoData.SelectedCategory = tab
        );
    }

    /// <summary>Calls <paramref name="select"/> with the tapped element, which is in the cache.</summary>
    void SubscribeToChoice<T>(string message, string cacheName, Action<T> select)
        where T : class =>
        Subscribe(
            message,
            () =>
            {
                if (_cache.GetData<T>(cacheName) is { } tapped)
                    select(tapped);
                // Raised even if the cache held nothing, so the views are redrawn from the current
                // state.
                Raise(UPDATE_CLANS_UI);
            }
        );

    public void SelectRandomHeraldic()
    {
        _logos.SelectRandomHeraldic();
        Raise(UPDATE_CLANS_UI);
    }

    public void SaveSettings()
    {
        // The request carries the whole clan, not just its emblem. The other values are therefore
        // copied from the stored clan, as a field left out here would be sent with its default
        // value.
        if (_storage.PlayerClan is { } clan)
            _clans.EditClan(
                new()
                {
                    AccountId = _player.AccountId,
                    FullName = clan.ClanName,
                    ShortName = clan.ClanAlias,
                    Language = clan.Language,
                    PrivateDesc = clan.PrivateDescription,
                    Desc = clan.PublicDescription,
                    MinimalPower = clan.FromPower,
                    AutoJoin = clan.AutoJoin,
                    Crest = _logos.FormClanHeraldicDto(),
                },
                OnEditComplete
            );
        else
            GoBackIfOpen();
    }

    /// <summary>
    /// On an error the window stays open with the choice intact, so the player can try again or go
    /// back. On success the toast is shown and the window closes.
    /// </summary>
    void OnEditComplete(string error)
    {
        if (error != ServerError.OK)
            return;
        _notifications.ShowToast("notifications.clan_edit", isCounted: true);
        GoBackIfOpen();
    }
}
