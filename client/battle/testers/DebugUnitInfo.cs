namespace Korvo.Battle.UI;

using Korvo.App;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Engine;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;
using Vector2 = System.Numerics.Vector2;

/// <summary>
/// Shows the server's data about a unit over its head, and a button that kills it. Only in debug battles.
/// </summary>
public sealed class DebugUnitInfo : Component, IPoolFactoryReady<IBattleUnit, BattleEntity, IPositioned>
{
    /// <summary>
    /// The offsets of the panel, as fractions of the window's size. Over the first row there is less room.
    /// </summary>
    [Authored]
    Vector2 _viewPortOffset,
        _viewPortOffsetFirstLine;

    [Authored]
    Label _id;

    [Authored]
    Label _state;

    [Authored]
    Label _position;

    /// <summary>The raw data.</summary>
    [Authored]
    Label _rowData;

    [Authored]
    Label _visual;

    [Authored]
    SceneObject _additionalDebug;

    [Authored]
    Button _killButton;

    CameraPositionConverter _converter;
    BattleMessenger _battleMessenger;
    UIMessenger _uiMessenger;
    IBattleUnit _unit;
    IPositioned _positioner;
    BattleEntity _shown;
    IDisposable _subscription;

    public event Action<IPoolDespawnable> ReturnToPoolSignal;

    [Inject]
    void Construct(CameraPositionConverter converter, BattleMessenger battleMessenger, UIMessenger uiMessenger)
    {
        _converter = converter;
        _battleMessenger = battleMessenger;
        _uiMessenger = uiMessenger;
    }

    protected override void Created() =>
        _killButton.Clicked += () => _uiMessenger.RaiseEvent(new UIMessage(DEBUG_KILL_UNIT, _unit.Uid));

    public void OnSpawned(IBattleUnit unit, BattleEntity entity, IPositioned positioner)
    {
        _unit = unit;
        _positioner = positioner;
        _subscription = _battleMessenger.Subscribe<BattleUnitRemovedSignal>(UnitRemoved);
        Show(entity);
        RefreshPosition();
        Object.SetActive(true);
    }

    public void ReturnToPool() => ReturnToPoolSignal?.Invoke(this);

    /// <summary>
    /// The class is no <see cref="IDisposable"/>. Otherwise, a unit's container would call this when the panel may
    /// already belong to another unit.
    /// </summary>
    [Unused]
    public void Dispose() => ReturnToPool();

    public void OnDespawned()
    {
        _subscription?.Dispose();
        Object.SetActive(false);
        _unit = null;
        _positioner = null;
        _shown = null;
    }

    /// <summary>Switches between all data and the raw data alone.</summary>
    public void ChangeRowDataVisible()
    {
        foreach (var part in new[] { _id.Object, _additionalDebug, _state.Object, _position.Object, _visual.Object })
            part.SetActive(!part.ActiveSelf);
    }

    protected override void LateFrame()
    {
        RefreshPosition();
        Show(_unit.BattleEntity);
        if (_unit.BattleEntity.State == UnitState.die)
            ReturnToPool();
    }

    void RefreshPosition()
    {
        bool isInFirstRow = _unit.BattleEntity.Position.Y < 1;
        var offset = isInFirstRow ? _viewPortOffsetFirstLine : _viewPortOffset;
        Transform.Position = _converter.WorldPositionTo2dWorldPosition(_positioner.Position, offset);
    }

    void Show(BattleEntity entity)
    {
        if (entity == _shown)
            return;

        _shown = entity;
        _id.Text = _unit.Uid;
        _state.Text = $"{entity.State}";
        _position.Text = $"{entity.Position}";
        _rowData.Text = entity.RowData;
        _visual.Text = "Visual: " + entity.VisualId;
    }

    void UnitRemoved(BattleUnitRemovedSignal signal)
    {
        if (signal.BattleUnit == _unit)
            ReturnToPool();
    }

    public sealed class PoolFactory(Container container, Template template, int startSize, Transform parent)
        : ComponentPoolFactory<IBattleUnit, BattleEntity, IPositioned, DebugUnitInfo>(
            container,
            template,
            startSize,
            parent
        );
}
