namespace Korvo.Game.Rewards;

using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Items;
using Korvo.Logging;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The data of a reward for its screen. The subclass determines the layout. If a config is missing, an error is logged,
/// and the values from it are empty.
/// </summary>
[IsBase]
public class RewardData(ItemFactory itemFactory) : IComparable<RewardData>
{
    /// <summary>The caption of the screen.</summary>
    public string RewardMessage;
    public bool IsNeedCreateFlyItems;
    public BaseRewardContainer RewardContainer;

    protected readonly ItemFactory _itemFactory = itemFactory;
    protected List<ItemBase> _rewards = [];

    public RewardData Self => this;
    public virtual List<ItemBase> Rewards => _rewards;

    /// <summary>Whether the reward is shown as a side notification instead of on a screen.</summary>
    public virtual bool IsNeedShowSideNotification => false;

    [Unused]
    public virtual bool IsNeedShowChestView => false;

    /// <summary>The message that opens the reward's screen.</summary>
    public virtual string OpenHandlerViewEventName => SHOW_REWARD_POPUP_NODE;

    public virtual void SetRewardContainer(BaseRewardContainer container)
    {
        RewardContainer = container;
        SetRewards(CreateRewards(container.GetRewards()));
    }

    public void SetRewards(List<ItemBase> rewards) => _rewards = rewards;

    /// <summary>
    /// Creates the items to show. Identical pieces of gear become one item. The list ends after the first boost,
    /// but the player still gets everything.
    /// </summary>
    public List<ItemBase> CreateRewards(List<InventoryItemDto> records)
    {
        var items = new List<ItemBase>();
        foreach (var record in records ?? [])
        {
            if (record == null)
                continue;

            var samePiece = GetArtifact(record.TemplateId, items);
            if (samePiece != null)
            {
                samePiece.AddServerData(record);
                continue;
            }

            var item = _itemFactory.GetItem(record);
            if (item == null)
                continue;
            items.Add(item);
            if (item is BoostBaseItem)
                break;
        }
        return items;
    }

    public static ItemArtifact GetArtifact(string templateId, List<ItemBase> itemList) =>
        itemList.OfType<ItemArtifact>().FirstOrDefault(item => item.ItemId == templateId);

    /// <summary>Sorts craft offers to the end. Other types have no order.</summary>
    [Unused]
    public virtual int CompareTo(RewardData other)
    {
        if (other?.GetType() == GetType())
            return 0;
        if (other is CraftOfferRewardData)
            return -1;
        return 1;
    }

    /// <summary>
    /// Creates a new recipe, with the efficiency of the player's building. Returns null if the player does not have the
    /// building.
    /// </summary>
    protected CraftItem CreateRecipe(CraftRecipeDto recipe, PlayerHouses houses) =>
        houses.GetHouseByType(recipe.HouseType) is { } house
            ? _itemFactory.GetItem(recipe, house.Efficiency, progress: 0)
            : null;

    protected static void LogError(string message) => VantorLog.LogError(LogCategory.PLAYER_STATE, message);

    public sealed class Factory : Factory<RewardData>;
}
