namespace Korvo.Battle.UnitSpawn;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

// The model of the ghost: at first a placeholder ("fake" in some names), and later the model of the hero's unit.
public sealed partial class GhostUnit
{
    /// <summary>The number of frames until the unit's model replaces the placeholder.</summary>
    const int SyncFrames = 2;

    GhostPlaceholder _placeholder;

    /// <summary>The loader of the unit's model.</summary>
    DummyLoader _unitModelLoader;

    /// <summary>Loads the placeholder.</summary>
    public void CreateFakeUnit(string visualId, bool isWoman) =>
        _placeholder.Load(_modelLoader, visualId, isWoman, onLoaded: () => OnFakeGhostLoaded?.Invoke(this));

    public List<Renderer> GetUsedRenderersInGhost() => [.. _placeholder.UsedRenderers];

    public List<Renderer> GetUsedRenderersInMainModel() => [.. _unitModelLoader?.UsedRenderers ?? []];

    /// <summary>Called when the hero's unit has appeared and its model has loaded.</summary>
    void AttachUnit(BattleUnitSpawnedCompleteSignal signal)
    {
        if (signal.BattleUnit.Uid != UnitId || signal.BattleUnit.IsLeaving)
            return;

        _battleUnit = signal.BattleUnit;
        _unitModelLoader = signal.DummyLoader;
        if (_battleModel.Status.Value is BattleStatus.UpdateStart or BattleStatus.Update)
        {
            PlayerUnit.Placement = HeroPlacement.OnField; // ConvertToUnit requires this.
            ConvertToUnit();
        }
        else
        {
            ConvertToGhost(wasSpawned: true);
        }
        OnGhostInitComplete?.Invoke(this);
    }

    /// <summary>Borrows the unit's model, until <see cref="ConvertToUnit"/>.</summary>
    /// <param name="wasSpawned">
    /// True if the unit is new and its model replaces the placeholder; false if it has already fought a round.
    /// </param>
    public void ConvertToGhost(bool wasSpawned)
    {
        if (_battleUnit is not { } unit)
            return;

        // A hero whom the player has selected in this round has his position already, even if he no longer is selected.
        if (!_isUnitWasSelected)
            Transform.Position = _gridManager.GetCellWorldPosition(unit.BattleEntity.Position);
        BorrowModel(unit);
        if (!IsSelected)
            PlaceUnselectedHero(unit);

        if (wasSpawned)
        {
            _ghostObject.LocalPosition = HiddenPosition;
            _placeholder.RunWhenLoaded(SyncAnimators);
        }
        else
        {
            _placeholder.SetActive(false);
        }
        OnConvertToGhost?.Invoke(this);
    }

    void BorrowModel(IBattleUnit unit)
    {
        unit.IsPositionControlledByGhost = true;
        unit.BodyNode.SetParent(_ghostObject);
        unit.ChangePosition(_ghostObject.Position);

        if (Object.GetComponentInChildren<CustomGhostCollider>(includeInactive: false) is { } custom)
        {
            SetCustomCollider(custom.NewCollider);
            custom.Object.SetActive(false); // The ghost now has a copy of this collider.
        }
    }

    /// <summary>
    /// Replaces the placeholder by the unit's model, which continues the same animation. So the player does not notice.
    /// </summary>
    public void SyncAnimators() =>
        Clock.AfterFrames(
            SyncFrames,
            () =>
            {
                _ghostObject.LocalPosition = Vector3.Zero;
                if (!IsUnitCreated)
                    return;
                if (_placeholder.Animator is { } animator)
                    _battleMessenger.RaiseEvent(
                        new SyncUnitAnimationSignal(UnitId, animator.NormalizedTime, animator.GetFloat("IdleOffset"))
                    );
                _unitModelLoader?.EnableClothesPhysics();
                _placeholder.SetActive(false);
            },
            this
        );

    /// <summary>Returns the model to the unit, which moves it during the fight.</summary>
    public void ConvertToUnit()
    {
        if (!IsUnitCreated || !_battleUnit.RootObject || !IsGhostOnField)
            return;

        _battleUnit.IsPositionControlledByGhost = false;
        _battleUnit.BodyNode.SetParent(_battleUnit.RootObject.Transform);
        _battleUnit.MoveTo(
            _battleUnit.BattleEntity.Position,
            strongMove: true,
            animate: false,
            instant: true,
            path: null
        );

        // Hides the placeholder only after it has loaded. Otherwise it would not find its animations.
        _placeholder.RunWhenLoaded(() =>
        {
            if (IsGhostOnField)
                _placeholder.SetActive(false);
        });
        OnConvertToUnit?.Invoke(this);
    }

    public void SetCustomCollider(Collider collider) => _ghostDragble.SetNewCollider(collider);
}
