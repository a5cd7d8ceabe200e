namespace Korvo.Net;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Remote;

/// <summary>
/// Remembers what the sign-in service has told about players: above all, which sign-in methods the own account has.
/// </summary>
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
                _cache[record.accountId] = record;
                _updateCallbacks.GetValueOrDefault(record.accountId)?.Invoke();
            }
        );

    /// <summary>Null until the answer has come.</summary>
    public PlayerPublicData GetPlayerPublicData(int playerId) => _cache.GetValueOrDefault(playerId);

    public PlayerPublicData GetOwnPlayerPublicData() => GetPlayerPublicData(OwnPlayerId);

    public void SubscribeOnPlayerDataUpdate(int playerId, Action onUpdate) =>
        _updateCallbacks[playerId] = _updateCallbacks.GetValueOrDefault(playerId) + onUpdate;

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
