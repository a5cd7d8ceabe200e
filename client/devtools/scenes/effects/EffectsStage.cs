/*
 * Drives the effects scene: Started requests the animation list and selects the first unit,
 * projectile and speed, while Frame enables the buttons that fit the presence of a unit. A choice
 * of unit only goes to UnitSpawnTester, which adds the unit when its Spawn runs. Shoot and
 * ShowMoves then find that unit in UnitsInBattle by the shared UnitSpawnTester.SpawnedId.
 */
namespace Korvo.VfxTestInvironment;

using System.Numerics;
using Common.Vfx;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Presentation;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>The controls of the effects scene. They select the unit, and the projectile that is shot at it.</summary>
public sealed class EffectsStage : Component
{
    static readonly Vector3 Height = new(0, 1, 0);
    static readonly Vector3 TowardsCamera = new(0, 180, 0);

    [Authored]
    UnitSpawnTester _spawner;

    [Authored("moves")]
    ContentReference _moveSettingsAddress;

    [Authored]
    Label _unitName;

    [Authored]
    Label _shotName;

    [Authored]
    Label _speedText;

    [Authored]
    Button _appear;

    [Authored]
    Button _walk;

    [Authored]
    Button _perform;
    GridPosition _shotFrom = new(1, 4);
    GridPosition _shotTo = new(9, 4);
    float _flightSpeed = 6;

    UnitsInBattle _units;
    WorldGrid _grid;
    VfxManager _vfxManager;
    List<AbilityConfig> _shots;

    /// <summary>The animations of each type of unit, for <see cref="ShowMoves"/>. Empty until they are loaded.</summary>
    AnimationPreviewSettings _moveSettings = new();
    int _unit;
    int _shot;

    [Inject]
    void Construct(
        UnitsInBattle units,
        WorldGrid grid,
        VfxManager vfxManager,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
    {
        _units = units;
        _grid = grid;
        _vfxManager = vfxManager;
        // Abilities without a projectile are left out, and of those with the same asset only the
        // first is kept, so NextShot shows each projectile once. The configuration is read here
        // only, so a later change to it does not reach this list.
        _shots =
        [
            .. clientConfigs
                .Value.AbilitiesConfig.Abilities.Where(ability => ability.ProjectileFX != null)
                .DistinctBy(ability => ability.ProjectileFX.AssetId),
        ];
    }

    protected override void Started()
    {
        var loading = ResourceManager.Instance.Load<AnimationPreviewSettings>(_moveSettingsAddress).AddTo(Object);
        // Runs when the load ends. Until then the empty settings make ShowMoves play nothing.
        loading.OnLoadComplete += task => _moveSettings = task.Handle.Result;

        ChooseUnit(0);
        ChooseShot(0);
        SetSpeed(_flightSpeed);
    }

    protected override void Frame()
    {
        // Checked in each frame, because the unit is also removed by a timer in UnitSpawnTester,
        // without a call to this class.
        bool isThere = _units.GetUnitById(UnitSpawnTester.SpawnedId) != null;
        _appear.Interactable = !isThere;
        _walk.Interactable = isThere;
        _perform.Interactable = isThere;
    }

    public void NextUnit() => ChooseUnit(_unit + 1);

    public void NextShot() => ChooseShot(_shot + 1);

    public void Slower() => SetSpeed(_flightSpeed / 2);

    public void Faster() => SetSpeed(_flightSpeed * 2);

    public void Shoot()
    {
        var effect = _shots[_shot].ProjectileFX;
        var target = _units.GetUnitById(UnitSpawnTester.SpawnedId);
        var input = new FxInputData
        {
            AddressableReference = effect,
            StartPosition = _grid.GetCellWorldPosition(_shotFrom) + Height,
        };
        // Aims at the unit if there is one, otherwise at a fixed cell, so that a projectile can be
        // viewed without a unit.
        if (target != null)
            input.AddTarget(target.Uid, target.AttackPoint.Position);
        else
            input.AddTarget(unitId: "", _grid.GetCellWorldPosition(_shotTo) + Height);

        _vfxManager.GetVfx(
            effect,
            fx =>
            {
                // The speed is set before the effect starts, so the mover does not begin with its
                // own default. An object that already has a mover keeps it and gets the new speed.
                fx.Object.GetOrAddComponent<ServerProjectileTestMover>().SetSpeed(_flightSpeed);
                fx.InitFx(input);
                fx.StartFx();
            }
        );
    }

    /// <summary>Plays all animations of the unit, one after another.</summary>
    public void ShowMoves()
    {
        _units.GetUnitById(UnitSpawnTester.SpawnedId)?.ChangeRotation(TowardsCamera);
        var unitType = (UnitType)_unit;
        float wait = 0;
        foreach (var move in _moveSettings.GetSettingByType(unitType.ToString()).AnimationSettings)
        {
            // All moves are scheduled at once, each after the sum of the earlier waits: with wait
            // times of 1, 2 and 0.5, they run after 0, 1 and 3 seconds.
            Clock.After(wait, () => PerformMove(move), this);
            wait += move.WaitTime;
        }
    }

    void PerformMove(AnimationPreviewSettings.StateSetting move)
    {
        // The unit is looked up again for each move, because it can be removed between the
        // scheduling and this call.
        if (_units.GetUnitById(UnitSpawnTester.SpawnedId)?.BodyNode.GetComponent<UnitAnimator>() is not { } figure)
            return;
        if (move.Action == AnimationPreviewSettings.StateAction.Start)
            figure.SetTrigger(move.StateName);
        else
            figure.RemoveTrigger(move.StateName);
    }

    void ChooseUnit(int index)
    {
        // Wraps round after the last type: with five types, index 5 becomes 0, which is Sword.
        _unit = index % Enum.GetValues<UnitType>().Length;
        var unit = new UnitInfo { UnitType = (UnitType)_unit };
        _spawner.SelectUnit(unit);
        _unitName.Text = $"{unit.UnitType}: {unit.UnitVisual}";
    }

    void ChooseShot(int index)
    {
        // Wraps round like the units. The remainder needs at least one entry in _shots, because a
        // division by zero throws.
        _shot = index % _shots.Count;
        _shotName.Text = "Shot: " + _shots[_shot].ProjectileFX.AssetId;
    }

    void SetSpeed(float speed)
    {
        // Doubling or halving from 6 meets the limits exactly: 3, 1.5, 0.75 downwards and 12, 24,
        // 48 upwards. Further presses change nothing.
        _flightSpeed = Math.Clamp(speed, 0.75f, 48);
        _speedText.Text = $"{_flightSpeed:0.##} m/s";
    }
}
