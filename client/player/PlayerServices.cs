/*
 * Registers the player's services with the ServiceOrder that all subsystems share. Services whose
 * place matters go in through AddAt with a number, while the factories and LevelUpQueue go in
 * through AddLast. PlayerAccountInfo and UnitStorage are each bound twice, once without a name and
 * once as "Public".
 */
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
        order.AddAt(61, c => c.Bind<Player>());
        order.AddAt(65, c => c.Bind<AchievementsStorage>());
        order.AddAt(72, c => c.Bind<UnitStorage>().WithOwnInstance());
        order.AddAt(85, c => c.Bind<FavoritesStorage>());
        order.AddAt(86, c => c.Bind<InitialGameScene>());
        order.AddAt(87, c => c.Bind<PlayerCurrencies>());
        // PlayerAccountInfo holds the data of one account, and Set overwrites it. The own profile
        // and the "Public" one therefore need separate bindings.
        order.AddAt(88, c => c.Bind<PlayerAccountInfo>().WithOwnInstance());
        order.AddAt(92, c => c.Bind<PlayerPrefsStorage>());
        order.AddAt(95, c => c.Bind<TabStorage>().WithInterfaces());
        order.AddAt(98, c => c.Bind<AvatarStorage>().WithInterfaces());
        order.AddAt(100, c => c.Bind<PlayerLimits>());
        order.AddAt(102, c => c.Bind<PvPBattleInfo>().WithInterfaces());
        order.AddAt(103, c => c.Bind<AccountInfoStorage>().WithInterfaces());
        order.AddAt(104, c => c.Bind<Formulas>().WithInterfaces());
        order.AddAt(109, c => c.Bind<PlayerController>());
        order.AddAt(119, c => c.Bind<HeroTokensNotificationSource>().WithInterfaces());
        // Takes PlayerCurrencies and PlayerAccountInfo, which stand at 87 and 88, so both are
        // initialized and updated before it.
        order.AddAt(135, c => c.Bind<RequirementsController>().WithInterfaces());
        order.AddAt(147, c => c.Bind<UI.MainScreenPopupService>());
        // Must stay behind RequirementsController at 135 and PlayerLimits at 100, because its
        // properties are computed from both.
        order.AddAt(159, c => c.Bind<ElementsVisibility>().WithInterfaces());
        order.AddAt(193, c => c.Bind<PlayerSelector>());
        order.AddAt(194, c => c.Bind<PublicPlayer>());
        order.AddAt(195, c => c.Bind<PlayerAccountInfo>("Public").WithOwnInstance());
        order.AddAt(197, c => c.Bind<UnitStorage>("Public").WithOwnInstance());

        order.AddLast(c => c.Bind<PlayerCurrency.Factory>());
        order.AddLast(c => c.Bind<PlayerChanceCurrency.FactoryChance>());
        order.AddLast(c => c.Bind<PlayerUnit.PlayerUnitFactory>());
        order.AddLast(c => c.Bind<PerkPair.Factory>());
        order.AddLast(c => c.Bind<WorkerUnit.WorkerUnitFactory>());
        // The factory takes only the PlayerLevelUpDto from its caller, so the container must
        // supply the ItemFactory and the DynamicConfig.
        order.AddLast(c => c.Bind<PlayerLevelUpData.PlayerLevelUpDataFactory>());
        order.AddLast(c => c.Bind<LevelUpQueue>().WithInterfaces());
        order.AddLast(c => c.Bind<BuildingRequirementItem.BuildingRequirementItemFactory>());
        order.AddLast(c => c.Bind<TechnologyRequirementItem.TechnologyRequirementItemFactory>());
        order.AddLast(c => c.Bind<PlayerLevelRequirementItem.PlayerLevelRequirementItemFactory>());
        order.AddLast(c => c.Bind<RecipeRequirementItem.RecipeRequirementItemFactory>());
        order.AddLast(c => c.Bind<MasterLevelRequirementItem.MasterLevelRequirementItemFactory>());
    }
}
