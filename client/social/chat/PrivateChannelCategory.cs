/*
 * Shows a private channel under the other player's name, avatar and clan emblem. UpdatePlayer
 * takes that player's data from the ChannelInfo in the constructor and again at each
 * OnChannelDataUpdated, until Dispose; the properties only read the result.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The tab for a private chat, with the name and portrait of the other player.</summary>
public sealed class PrivateChannelCategory : ChatChannelCategory
{
    /// <summary>
    /// The id of this client's own player, by which UpdatePlayer finds the other one.
    /// </summary>
    readonly int _playerId;
    readonly AvatarStorage _avatarStorage;
    readonly ClanHeraldicEntity.Factory _heraldicFactory;
    /// <summary>
    /// Null if the channel has no data of the other player; name, avatar and border are then empty
    /// strings.
    /// </summary>
    PlayerInfo _playerInfo;

    public PrivateChannelCategory(
        string id,
        ChannelInfo channelInfo,
        DynamicConfig dynamicConfig,
        Player player,
        AvatarStorage avatarStorage,
        ClanHeraldicEntity.Factory heraldicFactory
    )
        : base(id, channelInfo, dynamicConfig)
    {
        _playerId = player.ID;
        _avatarStorage = avatarStorage;
        _heraldicFactory = heraldicFactory;
        UpdatePlayer();
        channelInfo.OnChannelDataUpdated += UpdatePlayer;
    }

    /// <summary>The emblem of the other player's clan; null if the player is not in a clan.</summary>
    public ClanHeraldicEntity Heraldic { get; private set; }
    public override string LocalizedName => _playerInfo?.Name ?? "";
    public string Avatar => _playerInfo == null ? "" : _avatarStorage.GetAvatarIcon(_playerInfo.Avatar);
    public string Border => _playerInfo == null ? "" : _avatarStorage.GetBorderIcon(_playerInfo.Frame);

    void UpdatePlayer()
    {
        _playerInfo = _channelInfo.GetOtherPlayerInfo(_playerId);
        Heraldic = _playerInfo?.ClanShortInfo is { } clan ? _heraldicFactory.Create(clan.Heraldic) : null;
    }

    /// <summary>
    /// Stops a replaced tab from following a channel that is still open.
    /// </summary>
    public override void Dispose() => _channelInfo.OnChannelDataUpdated -= UpdatePlayer;

    public sealed class PrivateChatCategoryFactory : Factory<string, ChannelInfo, PrivateChannelCategory>;
}
