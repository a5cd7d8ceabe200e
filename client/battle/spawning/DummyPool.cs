namespace Korvo.Battle;

using Korvo.Const;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>A pool of empty bodies for units, outside the view. Each unit provides the services of its body.</summary>
public sealed class DummyPool : Component, IInitializable, IDisposable
{
    const int StartSize = 20;

    ContentPool<DummyBattleUnitController> _pool;

    public event Action OnInitialize;

    public void Initialize()
    {
        Transform.Position = new(10000, 10000, 0); // out of sight
        Object.IsInjectedLater = true; // Each body is injected when it gets its unit.
        _pool = new(ResourceConst.DUMMY_UNIT_BATLLE, Transform);
        _pool.Prewarm(StartSize);
        OnInitialize?.Invoke();
    }

    public void Dispose() => _pool?.Dispose();

    public void GetDummy(Action<DummyBattleUnitController> callback) =>
        _pool.GetObjectAsync(body =>
        {
            body.ReturnToPoolSignal += OnReturned;
            callback(body);
            return true;
        });

    void OnReturned(IPoolReady body)
    {
        body.ReturnToPoolSignal -= OnReturned;
        ((Component)body).Transform.SetParent(Transform);
    }
}
