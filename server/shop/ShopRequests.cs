namespace Korvo.LocalServer;

using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Game.Rewards;

/// <summary>Purchases for game money.</summary>
static class ShopRequests
{
    [Request(RemoteEventName.buy_in_game_item)]
    static BuyStoreModel BuyItem(Turn turn, InternalPurchaseRequestDto request)
    {
        var good =
            turn.GetGoodsForSale().Find(good => good.Record.StoreKey == request.Key_code)
            ?? throw new Refusal("error_not_in_shop");
        string key = good.Record.StoreKey;

        if (good.LimitOfDay > 0)
            turn.RecordDailyPurchase(good);
        turn.SetPurpose(key).Pay(good.Record.Price);
        if (good.Limit > 0)
            turn.Account.Shop.Bought[key] = turn.GetPurchaseCount(key) + 1;

        turn.Refresh(RemoteEventName.premium_store);
        turn.Publish(new ShopPurchase(key));
        var bought = turn.DeliverGoods(key, good.Record.Icon, good.Record.Reward.DefaultValue);
        return new() { RewardContainer = bought };
    }

    /// <summary>
    /// Grants what was bought, and returns the part of it that the client shows. Chests, which open by themselves, and
    /// increased limits are left out.
    /// </summary>
    public static PurchaseRewardContainer DeliverGoods(
        this Turn turn,
        string productKey,
        string icon,
        List<ShortItemDto> goods
    )
    {
        var shown = goods.FindAll(gift => gift.Type != ItemType.LOOTBOX && !IsLimitIncrease(turn, gift));
        turn.GrantBeyondLimits(goods.Except(shown));
        var received = turn.GrantBeyondLimits(shown);
        return new(productKey, icon) { RewardSource = shown, Reward = received.MergeStacks() };
    }

    // ---- increased limits ----

    /// <summary>Some modifiers increase a limit permanently. They are added to the player's limits.</summary>
    [EventHandler]
    static void IncreaseLimits(Turn turn, ItemsGained gained)
    {
        foreach (var gift in gained.Changes.Where(gift => gift.Types == ItemType.MODIFIER))
        {
            var limits = turn.Account.Limits;
            var modifier = turn.Config.GetModifierConfig(gift.TemplateId);
            int places = (int)(modifier.MathValue * gift.Count);
            switch (modifier.TargetType)
            {
                case ModifierTargetType.craft_slot_limit:
                    limits.CraftSlotLimit += places;
                    break;
                case ModifierTargetType.inventory_artifact_limit:
                    limits.InventorySizeLimit += places;
                    break;
                default:
                    continue; // Other modifiers do not change a limit.
            }
            turn.Refresh(RemoteEventName.player_limit);
        }
    }

    static bool IsLimitIncrease(Turn turn, ShortItemDto item) =>
        item.Type == ItemType.MODIFIER
        && turn.Config.GetModifierConfig(item.Id).TargetType
            is ModifierTargetType.craft_slot_limit
                or ModifierTargetType.inventory_artifact_limit;
}

/// <summary>The player has bought something in the shop, or taken a gift there.</summary>
public sealed record ShopPurchase(string Product) : DomainEvent;
