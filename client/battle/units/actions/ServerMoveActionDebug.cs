namespace Korvo.Battle.BattleUnit.Actions;

using Korvo.Battle.WorldSpace;
using Korvo.Interfaces;

/// <summary>
/// For debugging the server's paths: puts the unit on the first cell of a path at once, instead of letting it walk.
/// </summary>
[Unused]
public sealed class ServerMoveActionDebug(IMover mover, WorldGrid grid, BattleUnitAnimator animator)
    : ServerMoveAction(mover, grid, animator)
{
    public override void Start() => Cancel();

    public override void Cancel()
    {
        if (NextOnPath is { } point)
            Mover.SetPosition(point);
        base.Cancel();
    }
}
