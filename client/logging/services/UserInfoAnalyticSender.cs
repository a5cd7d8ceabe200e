/*
 * Subscribes to InitialCompleteSignal in its constructor and, whenever that signal arrives,
 * gathers values from the player, the storages, the connection and the config into a single
 * UserInfo log call. It keeps no copies, so the report shows the values at the time of the signal.
 * Dispose ends the subscription.
 */
namespace Korvo.Logging;

using System.Globalization;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Settings;
using Korvo.Social;

/// <summary>Reports the player's power, currencies, friends, clan and language after each start.</summary>
public sealed class UserInfoAnalyticSender : IDisposable
{
    readonly GameMessenger _gameMessenger;
    readonly Player _player;
    readonly FriendsStorage _friendsStorage;
    readonly ClansStorage _clansStorage;
    readonly HostController _hostController;
    readonly SpecialReactiveProperty<GameConfig> _gameConfigProperty;

    public UserInfoAnalyticSender(
        GameMessenger gameMessenger,
        Player player,
        FriendsStorage friendsStorage,
        ClansStorage clansStorage,
        HostController hostController,
        SpecialReactiveProperty<GameConfig> gameConfigProperty
    )
    {
        _gameMessenger = gameMessenger;
        _player = player;
        _friendsStorage = friendsStorage;
        _clansStorage = clansStorage;
        _hostController = hostController;
        _gameConfigProperty = gameConfigProperty;
        _gameMessenger.Subscribe<InitialCompleteSignal>(Send);
    }

    public void Dispose() => _gameMessenger.Unsubscribe<InitialCompleteSignal>(Send);

    /// <summary>
    /// Without a clan, PlayerClan?.Role is null, which differs from LEADER, so the leader flag is
    /// false. The version code is formatted with the invariant culture, so that its text does not
    /// depend on the device's language.
    /// </summary>
    void Send(InitialCompleteSignal signal) =>
        VantorLog.PrecreatedLogs.UserInfo(
            _player.UnitStorage.UnitsPowerForDeck,
            _friendsStorage.Friends.Count,
            _clansStorage.IsInClan,
            _clansStorage.PlayerClan?.Role == ClanRoles.LEADER,
            GetCurrencyCount(PlayerCurrencies.HARD),
            GetCurrencyCount(PlayerCurrencies.SOFT),
            _hostController.CurrentConnectData.Realm.AppId,
            $"{Localization.SystemLanguage}",
            $"{Localization.CurrentLanguage.Language}",
            _gameConfigProperty.Value.VersionCode.ToString(CultureInfo.InvariantCulture)
        );

    /// <summary>
    /// If the player has no item for this currency, the null-conditional chain skips Count.Value as
    /// well and the result is 0.
    /// </summary>
    long GetCurrencyCount(string currency) => _player.PlayerCurrencies.GetCurrencyItem(currency)?.Count.Value ?? 0;
}
