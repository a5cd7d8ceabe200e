/*
 * Builds a container for a battle on top of Game.GlobalContainer, so that tests can raise battle
 * signals and read the resulting models without a scene. The client has to exist before the call,
 * since its global container is used as it is at that moment.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;

/// <summary>A battle's container with its playback, model and end, but without a scene or units.</summary>
static class BattleContainer
{
    /// <summary>Creates the container, but does not start it.</summary>
    public static Container Create(ClientServerPair pair, BattleInviteCallbackModel invite)
    {
        // This model belongs to the client and not to the new container, so the invite stays there
        // after the battle is disposed of.
        pair.GetService<PrepareBattleModel>().Invite = invite;
        var battle = new Container(Game.GlobalContainer);
        battle.BindInstance(invite);
        battle.BindInstance(new ArmyForceCalculatorSet(new ArmyForceCalculator(), new ArmyForceCalculator()));
        battle.Bind<ClientLogicFactory>("Battle");
        battle.Bind<BattleMessenger>();
        battle.Bind<BattleUnitSource>();
        battle.Bind<UnitsInBattle>();
        // A service bound with its interfaces can still be resolved by its own type, as the log
        // tests do with this one.
        battle.Bind<BattleLogsModel>().WithInterfaces();
        battle.Bind<BattleEventsController>().WithInterfaces();
        battle.Bind<BattleSpeedController>().WithInterfaces();
        battle.Bind<BattleModificationsModel>().WithInterfaces();
        battle.Bind<RemoteBattleModel>().WithInterfaces();
        battle.Bind<BattleEndController>().WithInterfaces();
        battle.Bind<BattleEnd>();
        battle.Bind<MissionBattleEndUpdater>().WithInterfaces();
        return battle;
    }
}
