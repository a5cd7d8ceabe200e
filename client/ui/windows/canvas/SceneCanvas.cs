namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The canvas that contains the windows of a scene.</summary>
public sealed class SceneCanvas : InjectedCanvas<SceneCanvas>
{
    public Canvas CanvasComponent { get; private set; }
    public ViewCreator ViewCreator { get; private set; }

    /// <summary>The size of one canvas unit in world units.</summary>
    public float CanvasScale => Transform.LocalScale.X;

    protected override void Created()
    {
        CanvasComponent = GetComponent<Canvas>();
        ViewCreator = GetComponent<ViewCreator>();
    }
}
