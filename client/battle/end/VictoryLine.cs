namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.UI;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Protocol;

/// <summary>Lines up the winners in front of the camera, each above his entry in the result list.</summary>
public sealed class VictoryLine : Component
{
    /// <summary>
    /// The distance between two winners, and from the middle of the window down to their feet, in reference units of
    /// the UI.
    /// </summary>
    const float WinnerWidth = 300;
    const float FeetOffset = 36;

    /// <summary>The distance between two winners, in metres.</summary>
    float _winnerDistance = 2.05f;

    /// <summary>How far the winners stand in front of the field, in metres, so that no pillar hides them.</summary>
    float _fieldDistance = 2f;

    /// <summary>
    /// The angle in degrees at which the camera looks down. In a tall window it is steeper, to show less sky, but not
    /// so steep that hats hide the faces.
    /// </summary>
    static float CameraAngle => UiSpace.IsPortrait ? 15 * UiSpace.WindowSize.Y / UiSpace.WindowSize.X : 9;

    BattleEnd _end;
    UnitsInBattle _units;
    IGridManager _grid;
    BattleMapSettings _map;
    Camera _camera;

    /// <summary>The centre of the row of winners; null before a victory.</summary>
    Vector3? _rowCentre;
    int _count;
    Vector2 _lastWindowSize;

    [Inject]
    void Construct(
        BattleEnd end,
        UnitsInBattle units,
        IGridManager grid,
        BattleMapSettings map,
        BattleMessenger messenger
    )
    {
        _end = end;
        _units = units;
        _grid = grid;
        _map = map;
        messenger.Subscribe<BattleCompletedSignal>(_ => LineUp()).AddTo(Object);
    }

    protected override void Created() => _camera = GetComponent<Camera>();

    /// <summary>The size that is needed to show this many winners, in reference units of the UI.</summary>
    public static Vector2 GetRequiredSize(int winners, bool isPortrait) =>
        new(MathF.Max(isPortrait ? 960 : UiSpace.ReferenceSize.X, winners * WinnerWidth), 1080);

    void LineUp()
    {
        if (!_end.IsWin)
            return;
        var winners = GetWinners();
        if (winners.Length == 0)
            return;

        var first = _grid.GetCellWorldPosition(new GridPosition(0, _map.MapHeight - 1));
        var last = _grid.GetCellWorldPosition(new GridPosition(_map.MapWidth - 1, _map.MapHeight - 1));
        var middle = (first + last) / 2 - Vector3.UnitZ * _fieldDistance;

        for (int i = 0; i < winners.Length; i++)
        {
            if (winners[i] is not { } winner)
                continue;

            // For the viewer, +x points to the left.
            winner.ChangePosition(middle + Vector3.UnitX * (((winners.Length - 1) / 2f - i) * _winnerDistance));
            winner.ChangeRotation(new(0, 180, 0));
            winner.BodyNode.GetComponent<TeamRing>().Hide();
            // Shows a dead hero again: he had sunk into the ground and was hidden.
            winner
                .BodyNode.GetComponent<BattleParentModelData>()
                .GetPoint(BindPointNames.Root)
                ?.Object.SetActive(true);
            float startTime = i * 0.37f % 1; // Otherwise, all would cheer in step.
            winner.BodyNode.GetComponent<Animator>().Play(UnitAnimationState.VICTORY, startTime);
        }

        _rowCentre = middle;
        _count = winners.Length;
        _lastWindowSize = default;
    }

    /// <summary>
    /// Places the camera so that the winners stand above the result list, also after the window has changed. LateFrame
    /// is needed, because a victory can be reported after the Frame methods of the same frame.
    /// </summary>
    protected override void LateFrame()
    {
        if (_rowCentre is not { } middle)
            return;

        var window = UiSpace.GetWindowSizeFor(GetRequiredSize(_count, UiSpace.IsPortrait));
        if (_lastWindowSize == window)
            return;

        _lastWindowSize = window;
        Transform.Euler = new(CameraAngle, 0, 0);

        // Moves the camera back until the row of winners is as wide as the result list.
        float uiUnitsPerMetre = WinnerWidth / _winnerDistance;
        float visibleMetres = window.Y / uiUnitsPerMetre;
        float halfFov = _camera.Fov * MathF.PI / 360;
        float distance = visibleMetres / (2 * MathF.Tan(halfFov));
        Transform.Position = middle + Vector3.UnitY * (FeetOffset / uiUnitsPerMetre) - Transform.Forward * distance;
    }

    /// <summary>The winners in the order of the result list. An entry is null if the hero is missing or dead.</summary>
    IBattleUnit[] GetWinners()
    {
        var own = _units.Units.Values.Where(unit => unit.Team == TeamAttitude.Friendly).ToArray();
        IBattleUnit FindUnit(string visualId) => Array.Find(own, unit => unit.BattleEntity.VisualId == visualId);
        foreach (var hero in _end.ExpData)
            hero.IsAway.Value = FindUnit(hero.UnitData.VisualId) == null;

        if (_end.ExpData.Count > 0)
            return [.. _end.ExpData.Select(hero => FindUnit(hero.UnitData.VisualId))];
        if (_end.HealData.Count > 0)
            return [.. _end.HealData.Select(hero => hero.HealthAfter > 0 ? FindUnit(hero.VisualId) : null)];
        return Array.FindAll(own, unit => unit.IsAlive.Value);
    }
}
