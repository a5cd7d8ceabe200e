namespace Korvo.Social;

using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>A clan member's open request for an item.</summary>
public sealed class AidRequestEntity(
    AidRequestDto dto,
    ItemFactory itemFactory,
    AvatarStorage avatars,
    ClansStorage clans,
    Player player
)
{
    AidRequestDto _dto = dto;

    public Action OnUpdated;

    [IsKey]
    public string Id => _dto.Id;

    /// <summary>
    /// The requested item. Its count is the original number, including the items that were already given.
    /// </summary>
    public ItemBase RequestedItem { get; } = itemFactory.GetItem(dto.RequestedItem);

    public int PlayerId => _dto.PlayerId;
    public bool IsMineRequest => _dto.PlayerId == player.ID;
    public string Name => _dto.Nickname;
    public string Avatar => avatars.GetAvatarIcon(_dto.Avatar);
    public string Frame => avatars.GetBorderIcon(_dto.Frame);
    public int GearScore => _dto.GearScore;

    /// <summary>Null if the player has left the clan.</summary>
    public ClanMemberEntity MemberEntity => clans.PlayerClan?.Members.Find(member => member.ID == _dto.PlayerId);
    public long HonorPoints => MemberEntity?.HonorPoints ?? 0;

    [Unused]
    public bool IsNeedShowRarity => RequestedItem?.ItemRarity is not (null or Rarity.None);

    /// <summary>The age of the request in seconds.</summary>
    public int CreationTime => Math.Max(-TimeTools.GetSecondsUntil(TimeTools.GetLocalTime(_dto.CreationTime)), 0);

    /// <summary>How many items are still missing.</summary>
    public long NeedCount => RequestedCount - _dto.ReceivedCount;

    [Unused]
    public int ReceivedCount => _dto.ReceivedCount;

    /// <summary>How many items the player can collect.</summary>
    public int CollectCount => _dto.ReceivedCount - _dto.CollectedCount;
    public long[] MineRequestCountData => [CollectCount, RequestedCount - _dto.CollectedCount];

    /// <summary>
    /// The player's own request is finished when all items are collected. Other requests are finished when all items
    /// have been given.
    /// </summary>
    public bool IsFinished => RequestedCount <= (IsMineRequest ? _dto.CollectedCount : _dto.ReceivedCount);

    long RequestedCount => _dto.RequestedItem?.Value ?? 0;

    public void Update(AidRequestDto newData)
    {
        _dto = newData;
        OnUpdated?.Invoke();
    }

    public sealed class Factory : Factory<AidRequestDto, AidRequestEntity>;
}
