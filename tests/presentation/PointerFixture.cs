namespace Korvo.Tests.Presentation;

using System.Numerics;
using Korvo.App;
using Korvo.Core;
using Korvo.Engine;
using Korvo.GameInput.Raycast;
using Korvo.UI;

/// <summary>
/// A world with the pointer's services, seen from above. A metre is a hundred pixels, +x points to the right and +z
/// down.
/// </summary>
public abstract class PointerFixture : IDisposable
{
    protected readonly Engine.GameFixture _fixture = new();
    protected readonly Container _services = new();
    protected readonly List<string> _log = LogRecorder.StartRecording().Records;
    protected readonly List<string> _signals = [];
    protected readonly Camera _camera;

    protected PointerFixture()
    {
        Game.GlobalContainer = _services;
        Device.ReportSize(1920, 1080);
        _services.Install<CommonGameInstaller>();
        _services.Install<InputInstaller>();
        _services.Start();
        _camera = new SceneObject("Camera").AddComponent<Camera>();
        _camera.OrthographicHeight = 10.8f;
        _camera.Transform.Position = new(0, 20, 0);
        _camera.Transform.Euler = new(90, 180, 0);
        _fixture.Step();
    }

    protected RaycastController Pointer => _services.Resolve<RaycastController>();
    protected GameMessenger Signals => _services.Resolve<GameMessenger>();
    protected UIMessenger Messages => _services.Resolve<UIMessenger>();

    /// <summary>Returns all signals since the last call.</summary>
    protected string TakeSignals()
    {
        string signals = string.Join(' ', _signals);
        _signals.Clear();
        return signals;
    }

    protected Vector2 GetScreenPoint(float x, float z) => _camera.WorldToScreen(new(x, 0, z)).AsVector2();

    protected void MoveTo(Vector2 point)
    {
        PlayerInput.MovePointer(point);
        _fixture.Step();
    }

    /// <summary>Adds a cube whose top is at this height.</summary>
    protected static SceneObject AddBlock(
        string name,
        float x,
        float z,
        float size = 1,
        float top = 1,
        string layer = "Default"
    )
    {
        var block = new SceneObject(name) { Layer = LayerNames.GetLayer(layer) };
        block.Transform.Position = new(x, top - 0.5f, z);
        block.AddComponent<BoxCollider>().Size = new(size, 1, size);
        return block;
    }

    /// <summary>Adds a panel to the interface, a hundred pixels wide, over a point of the world.</summary>
    protected SceneObject AddPanel(float x, float z)
    {
        var panel = _fixture.CreateUiObject("panel", _fixture.Canvas, x * 100, -z * 100);
        panel.AddComponent<HitArea>();
        return panel;
    }

    /// <summary>Adds a component whose fields are already set, like those of a template.</summary>
    protected static T AddComponent<T>(SceneObject o, params (string Name, object Value)[] fields)
        where T : Component, new()
    {
        var component = new T();
        foreach (var (name, value) in fields)
            new Setting(AuthoredMembers.GetForType(typeof(T)).FindMember(name), value).Apply(component, []);
        return (T)o.AddComponent(component);
    }

    public void Dispose()
    {
        _fixture.Dispose();
        Korvo.Logging.VantorLog.Reset();
        Assert.Empty(_fixture.Faults);
    }
}
