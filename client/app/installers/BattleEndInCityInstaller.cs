/*
 * Gives the city the services for a battle's end without those that run a battle, such as rounds,
 * speed and battle camera. Several are also bound by BattleInstaller, so a change to their
 * dependencies must suit both containers. Of the updaters, only the one for missions is bound
 * here.
 */
namespace Korvo.App;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Binds the services that show the result of an automatic battle in the city.</summary>
public sealed class BattleEndInCityInstaller : Component, IInstaller
{
    public void Install(Container container)
    {
        container.Bind<BattleEndSource>().WithInterfaces().Lazy();
        container.Bind<BattleMessenger>();
        container.Bind<BattleUnitSource>().WithInterfaces();
        container.Bind<BattleEndController>().WithInterfaces();
        container.Bind<BattleEnd>().WithInterfaces();
        container.Bind<BattleAnalyticModel>().WithInterfaces();
        container.Bind<MissionBattleEndUpdater>().WithInterfaces();
    }
}
