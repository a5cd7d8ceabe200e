namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// A scene far away from the town, such as the one behind the hero screens. While it is active, its camera renders its
/// objects.
/// </summary>
public sealed class SideStage : Component
{
    [Authored]
    Camera _camera;

    /// <summary>The sun turns with this object, so that it always lights the visible side.</summary>
    [Authored]
    Transform _sunHolder;

    /// <summary>The fraction of the scene's width that is visible in a portrait window.</summary>
    [Authored("upright")]
    float _portraitWidthFraction = 1;

    /// <summary>Moves away from its origin for a close-up of the hero, which uses the scene's full width.</summary>
    [Authored("dolly"), Optional]
    Transform _dolly;

    /// <summary>The shift of a close-up in a portrait window, where the UI covers the lower half.</summary>
    [Authored("aside")]
    Vector2 _portraitShift;

    /// <summary>Only active while the scene is visible.</summary>
    [Authored("play"), Optional]
    SceneObject _activeWhileVisible;

    /// <summary>The direction of the sun before the <see cref="_sunHolder"/> turns it.</summary>
    Vector3 _originalToSun;

    /// <summary>Half the height of the view, one metre in front of the camera.</summary>
    float _halfViewHeight;

    protected override void Created()
    {
        Object.SetLayerRecursively(Object.Layer);
        _camera.CullingMask = 1 << Object.Layer;
        _originalToSun = _camera.Lighting.ToSun;
        _halfViewHeight = MathF.Tan(float.DegreesToRadians(_camera.Fov / 2));
    }

    protected override void LateFrame()
    {
        bool isVisible = Scenes.Active == Object.Scene;
        _camera.Enabled = isVisible;
        if (_activeWhileVisible)
            _activeWhileVisible.SetActive(isVisible);

        // From 0, the usual view, to 1, a close-up, in which the dolly is more than a metre away from its origin.
        float dollyDistance = _dolly?.LocalPosition.Length() ?? 0;
        float closeness = Math.Min(1, dollyDistance);

        // In a narrow window, the scene becomes smaller like the UI, so that the hero stays between the item slots.
        float widthFraction = UiSpace.IsPortrait ? float.Lerp(_portraitWidthFraction, 1, closeness) : 1;
        float neededAspectRatio = 16f / 9 * widthFraction;
        float zoomOut = Math.Max(1, neededAspectRatio * Device.Height / Device.Width); // 1 in a wide window.
        _camera.Fov = 2 * float.RadiansToDegrees(MathF.Atan(_halfViewHeight * zoomOut));
        _camera.LensShift = UiSpace.IsPortrait ? _portraitShift * closeness : default;

        var toSun = Vector3.Transform(_originalToSun, _sunHolder.Rotation);
        if (toSun != _camera.Lighting.ToSun)
            _camera.Lighting = _camera.Lighting with { ToSun = toSun };
    }
}
