namespace Korvo.App;

using Korvo.Engine;

/// <summary>Stands on the camera whose picture is smoothed as the level of graphics allows.</summary>
public sealed class PostFXSettings : Component
{
    public Camera GetCamera => Get<Camera>();
}
