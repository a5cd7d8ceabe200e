/*
 * Adds the pause and the UIVisibleChanger to the battle's services, and the walking heroes only
 * for a grand tournament. AddTo reads the battle type from the invitation, so Invite must be set
 * first, as GrandTournamentExecutor does.
 */
namespace Korvo.DevTools;

using Korvo.App;
using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>Adds the battle services for testers and for recording videos.</summary>
public sealed class TesterBattleServices : Component, IBattleServices
{
    PrepareBattleModel _prepareBattle;

    [Inject]
    void Construct(PrepareBattleModel prepareBattle) => _prepareBattle = prepareBattle;

    void IBattleServices.AddTo(ServiceOrder order)
    {
        order.AddLast(c => c.Bind<BattlePause>().WithInterfaces());
        order.AddLast(c => c.Bind<UIVisibleChanger>().WithInterfaces());
        if (_prepareBattle.Invite.Type == BattleType.GRAND_TOURNAMENT)
            order.AddLast(c => c.Bind<GrandTournamentNavmeshTest>().WithInterfaces());
    }
}
