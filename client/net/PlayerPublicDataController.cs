/*
 * Fetches account records by HTTP and keeps the last one received for each account id in memory.
 * Initialize waits for the player's first login, then requests the player's own record; other
 * requests start only through the update methods. A successful reply replaces the cached record
 * and then runs that account's callbacks, so they can already read the new data.
 */
namespace Korvo.Net;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Remote;

/// <summary>Caches the public data of accounts, such as the sign-in methods of the player's own account.</summary>
public sealed class PlayerPublicDataController(
    Player player,
    HostController hostController,
    MetaServerToken metaServerToken
) : IInitializable
{
    readonly Dictionary<int, PlayerPublicData> _cache = [];
    readonly Dictionary<int, Action> _updateCallbacks = [];

    public int OwnPlayerId => player.ID;

    public void Initialize() => player.IsInited.Subscribe(UpdateOnFirstLogin);

    public bool OwnPlayerInited() => player.IsInited.Value;

    public void UpdateOwnPlayerData() => UpdatePlayerData(OwnPlayerId);

    public void UpdatePlayerData(int playerId) =>
        PlayerPublicDataHelper.GetPlayerPublicData(
            hostController.CurrentConnectData.Host.AuthHost,
            metaServerToken.ServerId,
            playerId,
            (record, error) =>
            {
                if (error != "")
                {
                    VantorLog.LogError(
                        LogCategory.SOCIAL,
                        $"Cannot get player data for player {OwnPlayerId} ({error})"
                    );
                    return;
                }
                // The key is the id in the reply, not the requested one. After an error, the old
                // record stays and no callback runs.
                _cache[record.accountId] = record;
                _updateCallbacks.GetValueOrDefault(record.accountId)?.Invoke();
            }
        );

    /// <summary>Null until the data has been received.</summary>
    public PlayerPublicData GetPlayerPublicData(int playerId) => _cache.GetValueOrDefault(playerId);

    public PlayerPublicData GetOwnPlayerPublicData() => GetPlayerPublicData(OwnPlayerId);

    /// <summary>
    /// Adding to null works, so the first subscriber needs no special case. Subscribing neither
    /// requests data nor reports a record that is already cached.
    /// </summary>
    public void SubscribeOnPlayerDataUpdate(int playerId, Action onUpdate) =>
        _updateCallbacks[playerId] = _updateCallbacks.GetValueOrDefault(playerId) + onUpdate;

    /// <summary>
    /// Removing the last callback leaves a null entry, which the reply handler skips.
    /// </summary>
    public void UnsubscribeOnPlayerDataUpdate(int playerId, Action onUpdate) =>
        _updateCallbacks[playerId] = _updateCallbacks.GetValueOrDefault(playerId) - onUpdate;

    void UpdateOnFirstLogin(bool isInited)
    {
        if (!isInited)
            return;
        player.IsInited.Unsubscribe(UpdateOnFirstLogin);
        UpdateOwnPlayerData();
    }
}
