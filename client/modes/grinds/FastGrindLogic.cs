namespace Korvo.GrindBattles;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Finds expeditions in which the heroes can collect missing materials in automatic battles.</summary>
public sealed class FastGrindLogic(
    CampaignStorage campaignStorage,
    DynamicConfig config,
    PlayerAccountInfo accountInfo,
    RemoteCommunication remoteCommunication,
    Lazy<ItemHelper> itemHelper,
    UIMessenger uiMessenger
)
{
    /// <summary>The materials to buy, with their amounts. Nothing fills it yet.</summary>
    readonly Dictionary<string, int> _itemsToBuy = [];

    /// <summary>Nothing sets this yet.</summary>
    public bool Disabled { get; set; }

    /// <summary>The items that were missing for the last craft.</summary>
    public List<ItemBase> CachedUnavailableItems { get; private set; } = [];

    public void SetUnavailableItems(List<ItemBase> items)
    {
        CachedUnavailableItems = items;
        _itemsToBuy.Clear();
    }

    public AvailableType GetItemStatus(ItemBase item)
    {
        if (Disabled || !accountInfo.IsPremium.Value)
            return AvailableType.None;

        var resource = FindResource(item.ItemId);
        if (resource == null)
            return AvailableType.None;

        bool isSureToWin = TryGetHighest100WinMission(resource);
        if (isSureToWin)
            return AvailableType.FastGrind;

        // The map only shows the first mission of an expedition.
        var levels = config.GrindBattleProgressions.GetValueOrDefault(resource.TemplateId);
        var firstMission = campaignStorage.FindMissionByName(levels?.FirstOrDefault()?.MissionId);
        bool isOpen = firstMission != null && firstMission.State != MissionState.Close;
        return isOpen ? AvailableType.GoToGrindOnMap : AvailableType.None;
    }

    /// <summary>Returns the status of the item that is hardest to get. Its status has the lowest value.</summary>
    public AvailableType GetItemsStatus(IEnumerable<ItemBase> items) =>
        (items ?? []).Select(GetItemStatus).DefaultIfEmpty(AvailableType.None).Min();

    public bool IsAvailableFastGrind(ItemBase item) => GetItemStatus(item) == AvailableType.FastGrind;

    /// <summary>Whether the heroes are sure to win an automatic battle in a level of the item's expedition.</summary>
    public bool TryGetHighest100WinMission(GrindBuyResourceDTO resource) =>
        TryGetHighest100WinMission(resource, out _, out _, out _);

    /// <summary>Finds the hardest level in which the heroes are sure to win an automatic battle.</summary>
    public bool TryGetHighest100WinMission(
        GrindBuyResourceDTO resource,
        out BaseMission mission,
        out GrindMissionInfo level,
        out string grindTemplateId
    )
    {
        var progress = campaignStorage.GetGrindProgress(resource.TemplateId);
        // The levels are sorted by difficulty.
        level = progress?.LevelsMissionId.FindLast(info =>
            info.AutoBattle
            && campaignStorage.FindMissionByName(info.MissionId)?.GetAutoBattleProbability().IsSureWin() == true
        );
        mission = campaignStorage.FindMissionByName(level?.MissionId);
        grindTemplateId = progress?.TemplateId;
        return level != null;
    }

    /// <summary>Returns the mission in which to collect the first item that was missing for the last craft.</summary>
    public (BaseMission Mission, GrindMissionInfo Level, string GrindId) GetFarmMission() =>
        GetMissionByItem(CachedUnavailableItems.FirstOrDefault()?.ItemId);

    public (BaseMission Mission, GrindMissionInfo Level, string GrindId) GetMissionByItem(string itemId) =>
        FindResource(itemId) is { } resource
        && TryGetHighest100WinMission(resource, out var mission, out var level, out string grindId)
            ? (mission, level, grindId)
            : default;

    GrindBuyResourceDTO FindResource(string itemId) => config.GrindBuyResourcesMap.GetValueOrDefault(itemId ?? "");

    // ---- buying missing materials, which no screen offers yet ----

    [Unused]
    public int BuyItemsCount => _itemsToBuy.Values.Count(amount => amount > 0);

    [Unused]
    public List<ItemBase> BuyPrice { get; } = [];

    [Unused]
    public void BuyGrindItem()
    {
        var request = new GrindBuyResourceRequestDto
        {
            BuyRequest =
            [
                .. _itemsToBuy.Select(item => new GrindBuyResourceRequestDto.GrindBuyRequest
                {
                    ResourceId = item.Key,
                    Amount = item.Value,
                }),
            ],
        };
        remoteCommunication.InvokeEvent(
            RemoteEventName.grind_buy_resource,
            request,
            reply =>
            {
                if (reply is not BuyResourceResultModel bought)
                    return;

                itemHelper.Value.SetCountToNegative(bought.SpentItems ?? []);
                itemHelper.Value.MakenIventoryChanges([.. bought.SpentItems ?? [], .. bought.AddedItems ?? []]);
                uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
            }
        );
    }
}
