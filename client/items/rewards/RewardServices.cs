namespace Korvo.App;

using Korvo.Game.Rewards;

/// <summary>The project's services for showing rewards.</summary>
sealed class RewardServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(57, c => c.Bind<RewardFactory>());
        order.At(66, c => c.Bind<RewardModel>().WithInterfaces());
        order.AtEnd(c => c.Bind<RewardData.Factory>());
        order.AtEnd(c => c.Bind<PurchaseRewardData.PurchaseFactory>());
        order.AtEnd(c => c.Bind<PremiumPurchaseRewardData.PremiumPurchaseFactory>());
        order.AtEnd(c => c.Bind<PremiumUpgradeRewardData.PremiumUpgradeFactory>());
        order.AtEnd(c => c.Bind<OfferPurchaseRewardData.OfferPurchaseFactory>());
        order.AtEnd(c => c.Bind<MasteringRewardData.MasteringFactory>());
        order.AtEnd(c => c.Bind<MasterLevelUpRewardData.MasterLevelUpFactory>());
        order.AtEnd(c => c.Bind<NewWorkerRewardData.NewWorkerFactory>());
        order.AtEnd(c => c.Bind<CraftResultRewardData.CarftResultFactory>());
        order.AtEnd(c => c.Bind<NewRecipeSoftTutorRewardData.NewRecipeSoftTutorFactory>());
        order.AtEnd(c => c.Bind<NewBuildingSoftTutorRewardData.NewBuildingSoftTutorFactory>());
        order.AtEnd(c => c.Bind<LadderRewardData.LadderRewardFactory>());
        order.AtEnd(c => c.Bind<CraftOfferRewardData.CraftOfferFactory>());
        order.AtEnd(c => c.Bind<GrindProgressUpRewardData.GrindProgressUpFactory>());
        order.AtEnd(c => c.Bind<LabyrinthChestRewardData.LabyrinthChestFactory>());
        order.AtEnd(c => c.Bind<LabyrinthFinishFakeRewardData.LabyrinthFinishFakeRewardFactory>());
        order.AtEnd(c => c.Bind<EventPurchaseRewardData.EventPurchaseRewardFactory>());
        order.AtEnd(c => c.Bind<ChestRewardData.ChestFactory>());
    }
}
