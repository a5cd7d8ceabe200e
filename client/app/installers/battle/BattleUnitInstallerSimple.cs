namespace Korvo.App;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>Binds the services of a unit in the effects scene for testers.</summary>
public sealed class BattleUnitInstallerSimple(
    SceneObject model,
    Vector3 position,
    int teamId,
    BattleTeamEnum teamSide,
    BattleEntity battleEntity,
    ContentReference[] deathEffects,
    BattleInviteCallbackModel inviteModel
) : BattleUnitInstaller(model, position, teamId, teamSide, battleEntity, deathEffects, inviteModel)
{
    protected override bool IsSimple => true;
}
