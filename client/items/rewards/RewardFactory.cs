/*
 * Turns a reward container into the data object that the reward's screen reads.
 * RewardModel.AddRewards calls it for each new reward. The container's RewardType picks one of the
 * injected factories, which creates an object without data, and SetRewardContainer then fills it.
 * The chosen class also decides which message opens the screen and how the queue treats the
 * reward.
 */
namespace Korvo.Game.Rewards;

/// <summary>Creates the data for a reward's screen, with the class for this type of reward.</summary>
public sealed class RewardFactory(
    RewardData.Factory plain,
    PurchaseRewardData.PurchaseFactory purchase,
    PremiumPurchaseRewardData.PremiumPurchaseFactory premium,
    PremiumUpgradeRewardData.PremiumUpgradeFactory premiumUpgrade,
    OfferPurchaseRewardData.OfferPurchaseFactory offer,
    MasteringRewardData.MasteringFactory mastering,
    MasterLevelUpRewardData.MasterLevelUpFactory master,
    NewWorkerRewardData.NewWorkerFactory worker,
    CraftResultRewardData.CarftResultFactory craftResult,
    NewRecipeSoftTutorRewardData.NewRecipeSoftTutorFactory recipe,
    NewBuildingSoftTutorRewardData.NewBuildingSoftTutorFactory building,
    LadderRewardData.LadderRewardFactory ladder,
    CraftOfferRewardData.CraftOfferFactory craftOffer,
    GrindProgressUpRewardData.GrindProgressUpFactory grind,
    LabyrinthChestRewardData.LabyrinthChestFactory labyrinthChest,
    LabyrinthFinishFakeRewardData.LabyrinthFinishFakeRewardFactory labyrinthFinish,
    EventPurchaseRewardData.EventPurchaseRewardFactory eventPurchase,
    ChestRewardData.ChestFactory chest
)
{
    /// <summary>
    /// The container must not be null. AddRewards replaces a null before it calls this.
    /// </summary>
    public RewardData CreateRewardData(BaseRewardContainer rewardContainer)
    {
        // A type without an arm gets the plain class, and no error is logged. A craft offer whose
        // Offer is null ends there too: it opens with SHOW_REWARD_POPUP_NODE, and the queue's
        // check for expired offers does not apply to it.
        RewardData reward = rewardContainer.RewardType switch
        {
            RewardsType.Ladder => ladder.Create(),
            RewardsType.Purchase => purchase.Create(),
            RewardsType.PremiumPurchase => premium.Create(),
            RewardsType.OfferPurchase => offer.Create(),
            RewardsType.RecipeMastering => mastering.Create(),
            RewardsType.MasterLevelup => master.Create(),
            RewardsType.Worker => worker.Create(),
            RewardsType.CraftRarity => craftResult.Create(),
            RewardsType.NewBuilding => building.Create(),
            RewardsType.NewRecipeSoftTutor => recipe.Create(),
            // A container without an offer gets the plain class, because there is nothing that the player could accept.
            RewardsType.CraftOffer when rewardContainer is CraftOfferRewardContainer { Offer: not null } =>
                craftOffer.Create(),
            RewardsType.GrindProgressUp => grind.Create(),
            RewardsType.PremiumUpgrade => premiumUpgrade.Create(),
            RewardsType.LabyrinthChest => labyrinthChest.Create(),
            RewardsType.LabyrinthFinish => labyrinthFinish.Create(),
            RewardsType.EventPurchase => eventPurchase.Create(),
            RewardsType.ChestReward => chest.Create(),
            _ => plain.Create(),
        };
        // Must run before the reward is returned, because AddRewards reads
        // IsNeedShowSideNotification next. For a mastery level, that depends on the recipe which
        // is looked up here.
        reward.SetRewardContainer(rewardContainer);
        return reward;
    }
}
