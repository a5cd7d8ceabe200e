namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// A scene that waits beside the town: all of it is on this object's layer, which its camera shows while the scene is
/// the active one.
/// </summary>
public sealed class SideStage : Component
{
    [Authored]
    Camera _camera;

    /// <summary>The camera's sun turns with this, so that it lights whichever side is looked at.</summary>
    [Authored]
    Transform _sunHolder;

    /// <summary>The part of its width that an upright window shows.</summary>
    [Authored("upright")]
    float _shareWhenUpright = 1;

    /// <summary>Leaves its place to look at a part of the figure; then all of the width is shown.</summary>
    [Authored("dolly"), Optional]
    Transform _dolly;

    /// <summary>How far the figure then moves in an upright window, whose lower half belongs to the looks.</summary>
    [Authored("aside")]
    Vector2 _shiftWhenUpright;

    /// <summary>What goes on only while it is seen.</summary>
    [Authored, Optional]
    SceneObject _play;
    Vector3 _toSun;
    float _halfHeight;

    protected override void Created()
    {
        Object.SetLayerRecursively(Object.Layer);
        _camera.CullingMask = 1 << Object.Layer;
        _toSun = _camera.Mood.ToSun;
        _halfHeight = MathF.Tan(float.DegreesToRadians(_camera.Fov / 2));
    }

    protected override void LateFrame()
    {
        _camera.Enabled = Scenes.Active == Object.Scene;
        if (_play)
            _play.SetActive(_camera.Enabled);
        // In a narrow window the scene shrinks with the interface, so that the figure keeps its place between the
        // slots.
        float closeness = Math.Min(1, _dolly?.LocalPosition.Length() ?? 0);
        float width = 16f / 9 * (UiSpace.IsTall ? float.Lerp(_shareWhenUpright, 1, closeness) : 1);
        _camera.Fov =
            2 * float.RadiansToDegrees(MathF.Atan(_halfHeight * Math.Max(1, width * Device.Height / Device.Width)));
        _camera.Shift = UiSpace.IsTall ? _shiftWhenUpright * closeness : default;
        var toSun = Vector3.Transform(_toSun, _sunHolder.Rotation);
        if (toSun != _camera.Mood.ToSun)
            _camera.Mood = _camera.Mood with { ToSun = toSun };
    }
}
