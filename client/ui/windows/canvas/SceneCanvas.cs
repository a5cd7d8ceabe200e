namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The canvas on which the windows of a scene stand.</summary>
public sealed class SceneCanvas : InjectedCanvas<SceneCanvas>
{
    public Canvas CanvasComponent { get; private set; }
    public ViewCreator ViewCreator { get; private set; }

    /// <summary>World units to one unit of the canvas.</summary>
    public float CanvasScale => Transform.LocalScale.X;

    protected override void Created()
    {
        CanvasComponent = Get<Canvas>();
        ViewCreator = Get<ViewCreator>();
    }
}
