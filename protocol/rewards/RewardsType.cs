/*
 * Numbers the kinds of rewards; a container returns its kind as RewardType.
 */
namespace Korvo.Game.Rewards;

/// <summary>The kinds of rewards that the client shows in different ways.</summary>
public enum RewardsType
{
    Simple = 0,
    ExtractedResources = 1,
    Mail = 2,
    Character = 3,
    Ladder = 4,
    Quest = 5,
    Purchase = 6,
    /// <summary>
    /// Like OfferPurchase and LabyrinthFinish, this belongs to a container that only the client
    /// creates, so its Variant attribute names no value.
    /// </summary>
    PremiumPurchase = 7,
    OfferPurchase = 8,
    RecipeMastering = 9,
    MasterLevelup = 10,
    Worker = 11,
    CraftRarity = 12,
    NewBuilding = 13,
    NewRecipeSoftTutor = 14,
    CraftOffer = 15,
    GrindProgressUp = 16,
    PremiumUpgrade = 17,
    LabyrinthChest = 18,
    LabyrinthFinish = 19,
    EventPurchase = 20,
    ChestReward = 21,
}
