namespace Korvo.App;

using Korvo.Engine;

/// <summary>Marks the camera whose antialiasing depends on the graphics settings.</summary>
public sealed class PostFXSettings : Component
{
    public Camera GetCamera => GetComponent<Camera>();
}
