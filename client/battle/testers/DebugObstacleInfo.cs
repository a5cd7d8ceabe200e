namespace Korvo.Battle.UI;

using Korvo.App;
using Korvo.Engine;
using Vector2 = System.Numerics.Vector2;

/// <summary>Shows the name of an obstacle on the field. Only in debug battles.</summary>
public sealed class DebugObstacleInfo : Component, IPoolFactoryReady<SceneObject>
{
    /// <summary>The offset of the name, as a fraction of the window's size.</summary>
    [Authored]
    Vector2 _viewPortOffset;

    [Authored("label")]
    Label _name;
    CameraPositionConverter _converter;
    SceneObject _obstacle;

    public event Action<IPoolDespawnable> ReturnToPoolSignal;

    [Inject]
    void Construct(CameraPositionConverter converter) => _converter = converter;

    public void OnSpawned(SceneObject obstacle)
    {
        _obstacle = obstacle;
        _name.Text = obstacle.Name;
        RefreshPosition();
        Transform.SetAsFirstSibling(); // the panels of the units are more important
        Object.SetActive(true);
    }

    public void ReturnToPool() => ReturnToPoolSignal?.Invoke(this);

    public void OnDespawned()
    {
        Object.SetActive(false);
        _obstacle = null;
    }

    /// <summary>Follows the obstacle until a new round removes it.</summary>
    protected override void LateFrame()
    {
        if (_obstacle)
            RefreshPosition();
        else
            ReturnToPool();
    }

    void RefreshPosition() =>
        Transform.Position = _converter.WorldPositionTo2dWorldPosition(_obstacle.Transform.Position, _viewPortOffset);

    public sealed class PoolFactory(Container container, Template template, int startSize, Transform parent)
        : ComponentPoolFactory<SceneObject, DebugObstacleInfo>(container, template, startSize, parent);
}
