namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.Interfaces;
using Korvo.Protocol;

public enum DeathFallValidateResult
{
    Empty,
    NotEmpty,
    PartiallyEmpty,
}

/// <summary>Turns a dying unit so that it does not fall onto an obstacle or off the field.</summary>
public sealed class DeathAnimCustomization : StateBehaviour
{
    /// <summary>The cells that a fallen body covers, the closest first, for each of eight directions.</summary>
    static readonly (int X, int Y)[][] _deathFallMask =
    [
        [(1, 0), (2, 0)],
        [(0, 1), (0, 2)],
        [(0, -1), (0, -2)],
        [(-1, 0), (-2, 0)],
        [(1, 1), (1, 0), (0, 1), (2, 1), (1, 2)],
        [(1, -1), (1, 0), (0, -1), (2, -1), (1, -2)],
        [(-1, 1), (-1, 0), (0, 1), (-2, 1), (-1, 2)],
        [(-1, -1), (-1, 0), (0, -1), (-2, -1), (-1, -2)],
    ];

    public bool Enabled = true;
    public bool FallBackwards;

    /// <summary>How far the fall in the clip deviates from a straight line, in degrees.</summary>
    public float AngleCompensation;

    public float StartDelay;
    public float Duration = 0.3f;
    public int ValidCellsLimit = 8;

    public void Execute(WorldGrid grid, Transform root, IMover mover, int speed)
    {
        if (!Enabled)
            return;

        var cellToFallOn = ChooseCellToFallOn(grid, root);
        if (cellToFallOn == null)
            return;

        var direction = grid.GetCellWorldPosition(cellToFallOn.Value) - root.Position;
        if (FallBackwards)
            direction *= -1;
        // The fall in the clip deviates by this angle.
        direction = Vector3.Transform(direction, Angles.FromEuler(new(0, AngleCompensation, 0)));

        bool isFastPlayback = speed >= 2;
        if (isFastPlayback)
            Turn(seconds: 0);
        else if (StartDelay == 0)
            Turn(Duration);
        else
            Clock.After(StartDelay, () => Turn(Duration), root);

        void Turn(float seconds) => mover.Watch(root.Position + direction, seconds);
    }

    /// <summary>The cell towards which the unit should fall; null if it need not turn, or if no cell is free.</summary>
    GridPosition? ChooseCellToFallOn(WorldGrid grid, Transform root)
    {
        var own = grid.GetCellPosition(root.Position);
        var facing = new Vector2(root.Forward.X, root.Forward.Z);
        var candidates = _deathFallMask
            .OrderBy(GetTurn)
            .Select(mask => (Coords: GetCell(mask[0]), Result: Validate(mask)))
            .ToList();

        bool canFallWithoutTurn = candidates
            .Take(3)
            .All(candidate => candidate.Result == DeathFallValidateResult.Empty);
        if (canFallWithoutTurn)
            return null;

        // Chooses the first free direction, or else the last one that is partly free.
        GridPosition? choice = null;
        foreach (var (coords, result) in candidates.Take(ValidCellsLimit))
        {
            if (result != DeathFallValidateResult.NotEmpty)
                choice = coords;
            if (result == DeathFallValidateResult.Empty)
                break;
        }
        return choice;

        // How far the unit must turn to fall in this direction, from -1 (not at all) to 1 (half a turn).
        float GetTurn((int X, int Y)[] mask)
        {
            float alignment = Vector2.Dot(facing, grid.GetWorldDirection(mask[0]));
            return FallBackwards ? alignment : -alignment;
        }

        GridPosition GetCell((int X, int Y) offset) => new(own.X + offset.X, own.Y + offset.Y);

        bool IsFree((int X, int Y) offset) =>
            !grid.IsCellOutOfMap(GetCell(offset)) && grid.IsCellEmpty(GetCell(offset));

        DeathFallValidateResult Validate((int X, int Y)[] mask)
        {
            if (!IsFree(mask[0]))
                return DeathFallValidateResult.NotEmpty;
            if (mask.All(IsFree))
                return DeathFallValidateResult.Empty;
            return DeathFallValidateResult.PartiallyEmpty;
        }
    }
}
