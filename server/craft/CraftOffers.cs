namespace Korvo.LocalServer;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Offers after a craft: for a short time, the player can pay to get a rarer item instead or, after a failed merge, the
/// intended result.
/// </summary>
public static class CraftOffers
{
    /// <summary>An answer that was sent in time may arrive this many seconds after the end of the offer.</summary>
    const int SecondsOfGrace = 5;

    /// <summary>Offers a better item at random. Beginners get no offers, because an offer costs rubies.</summary>
    public static bool TryOfferBetterItem(this Turn turn, CraftRecipeDto recipe, List<InventoryItemDto> results)
    {
        bool isBeginner = !turn.Account.MeetsAll(turn.Account.Limits.TutorFinishMission);
        if (isBeginner || results is not [{ Count: 1 } piece])
            return false;

        var terms = turn.Content.Tables.CraftOffers;
        var (better, rarity, chance) = recipe.RecipeType switch
        {
            // A failed merge returns an ingredient.
            RecipeTypes.Merge when piece.TemplateId == recipe.Ingredients[0].Id => (
                recipe.Result[0].WithValue(1),
                recipe.Rarity,
                terms.MergeChance
            ),
            RecipeTypes.ItemRecipe when turn.Config.FindNextRarity(piece.TemplateId) is { } rarer => (
                ItemType.ITEM.Of(rarer.ID),
                rarer.Rarity,
                terms.CraftChance
            ),
            _ => default,
        };
        if (better == null || !terms.Prices.TryGetValue(rarity, out var price) || !turn.RollChance(chance))
            return false;

        int now = turn.UnixNow;
        int end = now + terms.Seconds;
        turn.Account.CraftOffers.RemoveAll(offer => !IsOpen(turn, offer));
        turn.Account.CraftOffers.Add(
            new()
            {
                OfferId = turn.Account.CreateUid(),
                RecipeType = recipe.RecipeType,
                ItemId = [piece.Id],
                ImprovedRewards = [better],
                Price = price.Multiply(1),
                CreateTime = now,
                ActivateTime = now,
                CloseTime = end,
                EndTime = end,
            }
        );
        turn.Refresh(RemoteEventName.craft_offer_list);
        return true;
    }

    [View(RemoteEventName.craft_offer_list)]
    static CraftOffersContainer GetOffers(Turn turn) =>
        new() { CraftOffers = turn.Account.CraftOffers.FindAll(offer => IsOpen(turn, offer)) };

    /// <summary>Accepts or declines an offer. Declining never fails, so that the player can always close it.</summary>
    [Request(RemoteEventName.craft_accept_offer, RepliesWithChanges = true)]
    static CraftAcceptOfferModel AnswerOffer(Turn turn, CraftOfferResultModel request)
    {
        var offer = turn.Account.CraftOffers.Find(open => open.OfferId == request.OfferId);
        turn.Account.CraftOffers.RemoveAll(open => open.OfferId == request.OfferId);
        turn.Refresh(RemoteEventName.craft_offer_list);
        if (!request.IsAccept)
            return new() { SpentItems = [], AddedItems = [] };

        turn.Require(offer != null && IsOpen(turn, offer), "error_offer_gone");
        string itemId = offer.ItemId.Single();
        // An item that the player has customized since then is not exchanged.
        turn.Require(!turn.Account.GetItem(itemId).IsCustomized, "error_offer_gone");

        var exchanged = turn.SpendItem(itemId);
        var price = turn.SetPurpose(offer.ImprovedRewards[0].Id).Pay(offer.Price);
        List<InventoryItemDto> spent = [exchanged, .. price];
        var better = turn.GrantBeyondLimits(offer.ImprovedRewards);
        if (offer.RecipeType == RecipeTypes.Merge)
            turn.Publish(new MergeSaved(better));
        return new() { SpentItems = spent.WithPositiveCounts(), AddedItems = better };
    }

    static bool IsOpen(Turn turn, CraftOfferDto offer) => turn.UnixNow <= offer.CloseTime + SecondsOfGrace;
}

/// <summary>The player has paid to get the result of a failed merge after all.</summary>
public sealed record MergeSaved(List<InventoryItemDto> Items) : DomainEvent;
