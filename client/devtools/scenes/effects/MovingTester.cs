/*
 * Gives the unit with the id UnitSpawnTester.SpawnedId a speed and a route, and does nothing while
 * that unit is absent.
 */
namespace Korvo.VfxTestInvironment;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;

/// <summary>Moves the unit of the effects scene along a path.</summary>
public sealed class MovingTester : Component
{
    [Authored]
    float _speed = 1;

    [Authored]
    Vector2[] _moveTo = [];
    UnitsInBattle _unitsInBattle;

    [Inject]
    void Construct(UnitsInBattle unitsInBattle) => _unitsInBattle = unitsInBattle;

    public void MakeMove()
    {
        if (_unitsInBattle.GetUnitById(UnitSpawnTester.SpawnedId) is not { } unit)
            return;

        unit.SetSpeed(_speed);
        // The last point is the destination. An empty array has no last point, so then only the
        // speed is set.
        if (_moveTo.Length > 0)
            unit.MoveTo(position: _moveTo[^1], strongMove: true, animate: true, instant: false, path: _moveTo);
    }
}
