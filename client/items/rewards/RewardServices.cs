/*
 * Registers the reward queue, the factory that it calls, and a nested factory for each kind of
 * reward. RewardFactory receives the nested factories through its constructor, so the bindings
 * here must cover its parameters. RewardModel holds RewardFactory as a Lazy and asks for it only
 * when a reward is added.
 */
namespace Korvo.App;

using Korvo.Game.Rewards;

/// <summary>The project's services for showing rewards.</summary>
sealed class RewardServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(57, c => c.Bind<RewardFactory>());
        // The interfaces are needed because RewardModel subscribes to transitions, reconnects and
        // battle loading in Initialize, and unsubscribes in Dispose.
        order.AddAt(66, c => c.Bind<RewardModel>().WithInterfaces());
        // A new kind of reward needs a binding here, a parameter in RewardFactory and an arm in
        // its switch. Without the arm, it is shown as a plain reward.
        order.AddLast(c => c.Bind<RewardData.Factory>());
        order.AddLast(c => c.Bind<PurchaseRewardData.PurchaseFactory>());
        order.AddLast(c => c.Bind<PremiumPurchaseRewardData.PremiumPurchaseFactory>());
        order.AddLast(c => c.Bind<PremiumUpgradeRewardData.PremiumUpgradeFactory>());
        order.AddLast(c => c.Bind<OfferPurchaseRewardData.OfferPurchaseFactory>());
        order.AddLast(c => c.Bind<MasteringRewardData.MasteringFactory>());
        order.AddLast(c => c.Bind<MasterLevelUpRewardData.MasterLevelUpFactory>());
        order.AddLast(c => c.Bind<NewWorkerRewardData.NewWorkerFactory>());
        order.AddLast(c => c.Bind<CraftResultRewardData.CarftResultFactory>());
        order.AddLast(c => c.Bind<NewRecipeSoftTutorRewardData.NewRecipeSoftTutorFactory>());
        order.AddLast(c => c.Bind<NewBuildingSoftTutorRewardData.NewBuildingSoftTutorFactory>());
        order.AddLast(c => c.Bind<LadderRewardData.LadderRewardFactory>());
        order.AddLast(c => c.Bind<CraftOfferRewardData.CraftOfferFactory>());
        order.AddLast(c => c.Bind<GrindProgressUpRewardData.GrindProgressUpFactory>());
        order.AddLast(c => c.Bind<LabyrinthChestRewardData.LabyrinthChestFactory>());
        order.AddLast(c => c.Bind<LabyrinthFinishFakeRewardData.LabyrinthFinishFakeRewardFactory>());
        order.AddLast(c => c.Bind<EventPurchaseRewardData.EventPurchaseRewardFactory>());
        order.AddLast(c => c.Bind<ChestRewardData.ChestFactory>());
    }
}
