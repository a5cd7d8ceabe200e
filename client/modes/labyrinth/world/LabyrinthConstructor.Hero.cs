namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Tools;
using Korvo.UI;

// The squad's leader, whose model represents the whole squad in the dungeon.
public sealed partial class LabyrinthConstructor
{
    const float WalkTime = 0.3f;
    const float CameraFollowTime = 1;
    const float HeroAngle = 90;

    /// <summary>
    /// The fraction of the path after which the leader stops, which leaves room for an enemy. If there is an object on
    /// the cell, it disappears, and the leader walks the whole path.
    /// </summary>
    const float StopFraction = 0.8f;

    DummyLoader _mainHeroLoader;
    SceneObject _mainHero;
    BaseUIPrefabLoadLogic _mainHeroStandLoader;
    Action _mainHeroLoadCompleteDelegate;
    Action _standLoadCompleteDelegate;

    void LoadMainHero()
    {
        if (Entity.PlayerUnits.Count == 0)
            return;

        var hero = Entity.GetMainHeroUnit();
        _mainHeroLoadCompleteDelegate = _asyncOperationList.GetCompleteDelegate();
        _mainHeroLoader = _modelLoader.GetModel(
            ModelType.Labyrinth,
            AnimationConst.GetAnimForWoman(hero.IsWoman),
            hero.AvatarDataWithoutWeapon.GetModelNameForLoad(),
            new InstantiationParameters(_mainHeroContainer.Position, RotateY(HeroAngle), _mainHeroContainer),
            OnMainHeroLoaded,
            onError: OnMainHeroFailed
        );

        _standLoadCompleteDelegate = _asyncOperationList.GetCompleteDelegate();
        _mainHeroStandLoader ??= new(_mainHeroContainer, OnStandLoaded, isNeedResetRotation: true)
        {
            OnFailed = () => Complete(ref _standLoadCompleteDelegate),
        };
        if (_clientConfigs.Value.LabyrinthTileSetConfig.MainHeroStand is { AssetId: not "" } stand)
            _mainHeroStandLoader.Set(stand);
        else
            Complete(ref _standLoadCompleteDelegate);
    }

    void OnMainHeroLoaded(DummyLoader loader)
    {
        _mainHero = loader.DummyObject;
        _mainHero.SetLayerRecursively(LayerNames.GetLayer(Layer));
        TrackObjectMaterial(_mainHero, useMaterialInstance: true);

        // Does not use Complete, because by then, the field may belong to another dungeon.
        loader.RunWhenAnimated(_mainHeroLoadCompleteDelegate);
    }

    /// <summary>
    /// Shows a wooden figure if the leader's model is missing, so that the player can continue the run.
    /// </summary>
    void OnMainHeroFailed()
    {
        _mainHeroLoader = null;
        var place = _mainHeroContainer;
        _asyncOperationList.RegisterDelegateWithInstantiate(
            _placeholder.RuntimeKey,
            place.Position,
            RotateY(HeroAngle),
            place,
            figure =>
            {
                _mainHero = figure;
                figure.SetLayerRecursively(LayerNames.GetLayer(Layer));
                TrackObjectMaterial(figure, useMaterialInstance: true);
            }
        );
        Complete(ref _mainHeroLoadCompleteDelegate); // Last, so that the list also waits for the figure.
    }

    void OnStandLoaded(SceneObject stand)
    {
        stand.SetLayerRecursively(LayerNames.GetLayer(Layer));
        Complete(ref _standLoadCompleteDelegate);
    }

    /// <summary>Calls the delegate, but only once.</summary>
    static void Complete(ref Action operation)
    {
        var complete = operation;
        operation = null;
        complete?.Invoke();
    }

    void ReleaseMainHero()
    {
        _mainHeroLoader?.ReleaseModel();
        _mainHeroStandLoader?.Clear();
        _mainHeroLoader = null;
        _mainHero = null;
        _mainHeroLoadCompleteDelegate = null;
        _standLoadCompleteDelegate = null;
    }

    /// <summary>Moves the leader to the current cell. If there is no current cell, the leader does not move.</summary>
    void UpdateMainHeroToCurrentPoint()
    {
        if (_mainHero && Entity.GetCurrentCell() is { } cell)
            MoveMainHero(PositionOf(cell));
    }

    /// <summary>
    /// Undoes a move that the server has not accepted. The leader returns to the current cell. The object on the other
    /// cell, which has shrunk to make room, gets its size back.
    /// </summary>
    public void UndoMove(LabyrinthCell cell)
    {
        if (cell.LabyrinthCellBehaviour.OrNull() is { } view)
            view.GetInteractableContainer().LocalScale = Vector3.One;
        UpdateMainHeroToCurrentPoint();
    }

    void MoveMainHero(Vector3 to)
    {
        _mainHeroContainer.Position = to;
        _heroLightContainer.Position = to + Vector3.UnitX;
        UpdateHeroPositionInMaterials(to);
    }

    /// <summary>Shows a move. The server is only asked when the leader has arrived.</summary>
    /// <param name="moveEndAction">Called when the leader has arrived, even if the dungeon was closed before.</param>
    /// <param name="moveEndLongAction">Called when the camera has arrived, too, and the leader can move again.</param>
    public void MoveUnitToCell(LabyrinthCell selectedCell, Action moveEndAction, Action moveEndLongAction)
    {
        Vector3 from = Entity.GetCurrentCell() is { } current ? PositionOf(current) : _mainHeroContainer.Position;
        Vector3 to = PositionOf(selectedCell);
        if (_mainHero && from != to)
            _mainHero.Transform.Rotation = Angles.LookRotation(to - from);

        // The object on the cell shrinks to make room for the leader.
        var shrinking = selectedCell.IsNeedLoadInteractableObject
            ? selectedCell.LabyrinthCellBehaviour.OrNull()?.GetInteractableContainer()
            : null;
        float walkedFraction = selectedCell.IsNeedLoadInteractableObject ? 1 : StopFraction;

        var cameraStart = _labyrinthMover.Center;
        bool isFollowed = true;
        Timer.StartTimer(WalkTime, Walk, moveEndAction);
        Timer.StartTimer(CameraFollowTime, Follow, moveEndLongAction);

        void Walk(float t)
        {
            if (!IsAlive)
                return;
            MoveMainHero(Vector3.Lerp(from, to, EaseOut(t) * walkedFraction));
            if (shrinking)
                shrinking.LocalScale = new(1 - Math.Clamp(t, 0, 1));
        }

        void Follow(float t)
        {
            if (!IsAlive)
                return;
            // Once the player drags the camera, it no longer follows the leader.
            isFollowed &= !_labyrinthMover.IsHeld;
            if (isFollowed)
                SetCameraToposition(Vector3.Lerp(cameraStart, to, EaseOut(t)));
        }

        static float EaseOut(float t) => 1 - MathF.Pow(1 - Math.Clamp(t, 0, 1), 3);
    }
}
