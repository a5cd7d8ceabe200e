/*
 * Puts the services for the playback, model and end of a battle into a new container on top of
 * Game.Project. The caller gets it unstarted and can still add bindings, but has to start it and
 * dispose of it.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Playback, model and end of a battle, without a scene or anybody to fight in it.</summary>
static class BareBattle
{
    /// <summary>The container is not started yet.</summary>
    public static Container In(ClientServerPair pair, BattleInviteCallbackModel invite)
    {
        // The invite is stored in the pair's PrepareBattleModel as well as bound below, so
        // services that read either one see the same battle.
        pair.Get<PrepareBattleModel>().Invite = invite;
        var battle = new Container(Game.Project);
        battle.BindInstance(invite);
        // The set gets two separate calculators, so the two do not share an object.
        battle.BindInstance(new ArmyForceCalculatorSet(new ArmyForceCalculator(), new ArmyForceCalculator()));
        battle.Bind<ClientLogicFactory>("Battle");
        battle.Bind<BattleMessenger>();
        battle.Bind<BattleUnitSource>();
        battle.Bind<UnitsInBattle>();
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
