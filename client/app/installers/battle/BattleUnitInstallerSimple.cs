namespace Korvo.App;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>The services of a fighter in the effects scene.</summary>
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
