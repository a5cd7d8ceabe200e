namespace Korvo.App;

using Korvo.Game.Achievements;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The project's services for the player, his heroes and his account.</summary>
sealed class PlayerServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(61, c => c.Bind<Player>());
        order.At(65, c => c.Bind<AchievementsStorage>());
        order.At(72, c => c.Bind<UnitStorage>().Cached());
        order.At(85, c => c.Bind<FavoritesStorage>());
        order.At(86, c => c.Bind<InitialGameScene>());
        order.At(87, c => c.Bind<PlayerCurrencies>());
        order.At(88, c => c.Bind<PlayerAccountInfo>().Cached());
        order.At(92, c => c.Bind<PlayerPrefsStorage>());
        order.At(95, c => c.Bind<TabStorage>().WithInterfaces());
        order.At(98, c => c.Bind<AvatarStorage>().WithInterfaces());
        order.At(100, c => c.Bind<PlayerLimits>());
        order.At(102, c => c.Bind<PvPBattleInfo>().WithInterfaces());
        order.At(103, c => c.Bind<AccountInfoStorage>().WithInterfaces());
        order.At(104, c => c.Bind<Formulas>().WithInterfaces());
        order.At(109, c => c.Bind<PlayerController>());
        order.At(119, c => c.Bind<HeroTokensNotificationSource>().WithInterfaces());
        order.At(135, c => c.Bind<RequirementsController>().WithInterfaces());
        order.At(147, c => c.Bind<UI.MainScreenPopupService>());
        order.At(159, c => c.Bind<ElementsVisibility>().WithInterfaces());
        order.At(193, c => c.Bind<PlayerSelector>());
        order.At(194, c => c.Bind<PublicPlayer>());
        order.At(195, c => c.Bind<PlayerAccountInfo>("Public").Cached());
        order.At(197, c => c.Bind<UnitStorage>("Public").Cached());

        order.AtEnd(c => c.Bind<PlayerCurrency.Factory>());
        order.AtEnd(c => c.Bind<PlayerChanceCurrency.FactoryChance>());
        order.AtEnd(c => c.Bind<PlayerUnit.PlayerUnitFactory>());
        order.AtEnd(c => c.Bind<PerkPair.Factory>());
        order.AtEnd(c => c.Bind<WorkerUnit.WorkerUnitFactory>());
        order.AtEnd(c => c.Bind<PlayerLevelUpData.PlayerLevelUpDataFactory>());
        order.AtEnd(c => c.Bind<LevelNews>().WithInterfaces());
        order.AtEnd(c => c.Bind<BuildingRequirementItem.BuildingRequirementItemFactory>());
        order.AtEnd(c => c.Bind<TechnologyRequirementItem.TechnologyRequirementItemFactory>());
        order.AtEnd(c => c.Bind<PlayerLevelRequirementItem.PlayerLevelRequirementItemFactory>());
        order.AtEnd(c => c.Bind<RecipeRequirementItem.RecipeRequirementItemFactory>());
        order.AtEnd(c => c.Bind<MasterLevelRequirementItem.MasterLevelRequirementItemFactory>());
    }
}
