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
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.Add(61, c => c.Bind<Player>());
        order.Add(65, c => c.Bind<AchievementsStorage>());
        order.Add(72, c => c.Bind<UnitStorage>().Cached());
        order.Add(85, c => c.Bind<FavoritesStorage>());
        order.Add(86, c => c.Bind<InitialGameScene>());
        order.Add(87, c => c.Bind<PlayerCurrencies>());
        order.Add(88, c => c.Bind<PlayerAccountInfo>().Cached());
        order.Add(92, c => c.Bind<PlayerPrefsStorage>());
        order.Add(95, c => c.Bind<TabStorage>().WithInterfaces());
        order.Add(98, c => c.Bind<AvatarStorage>().WithInterfaces());
        order.Add(100, c => c.Bind<PlayerLimits>());
        order.Add(102, c => c.Bind<PvPBattleInfo>().WithInterfaces());
        order.Add(103, c => c.Bind<AccountInfoStorage>().WithInterfaces());
        order.Add(104, c => c.Bind<Formulas>().WithInterfaces());
        order.Add(109, c => c.Bind<PlayerController>());
        order.Add(119, c => c.Bind<HeroTokensNotificationSource>().WithInterfaces());
        order.Add(135, c => c.Bind<RequirementsController>().WithInterfaces());
        order.Add(147, c => c.Bind<UI.MainScreenPopupService>());
        order.Add(159, c => c.Bind<ElementsVisibility>().WithInterfaces());
        order.Add(193, c => c.Bind<PlayerSelector>());
        order.Add(194, c => c.Bind<PublicPlayer>());
        order.Add(195, c => c.Bind<PlayerAccountInfo>("Public").Cached());
        order.Add(197, c => c.Bind<UnitStorage>("Public").Cached());

        order.AddLast(c => c.Bind<PlayerCurrency.Factory>());
        order.AddLast(c => c.Bind<PlayerChanceCurrency.FactoryChance>());
        order.AddLast(c => c.Bind<PlayerUnit.PlayerUnitFactory>());
        order.AddLast(c => c.Bind<PerkPair.Factory>());
        order.AddLast(c => c.Bind<WorkerUnit.WorkerUnitFactory>());
        order.AddLast(c => c.Bind<PlayerLevelUpData.PlayerLevelUpDataFactory>());
        order.AddLast(c => c.Bind<LevelUpQueue>().WithInterfaces());
        order.AddLast(c => c.Bind<BuildingRequirementItem.BuildingRequirementItemFactory>());
        order.AddLast(c => c.Bind<TechnologyRequirementItem.TechnologyRequirementItemFactory>());
        order.AddLast(c => c.Bind<PlayerLevelRequirementItem.PlayerLevelRequirementItemFactory>());
        order.AddLast(c => c.Bind<RecipeRequirementItem.RecipeRequirementItemFactory>());
        order.AddLast(c => c.Bind<MasterLevelRequirementItem.MasterLevelRequirementItemFactory>());
    }
}
