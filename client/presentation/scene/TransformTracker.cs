/*
 * Makes one object follow another without being its child; the target is authored or set in code.
 */
namespace Korvo.GOHelpers;

using Korvo.Engine;

/// <summary>Copies the position and rotation of another object in each frame.</summary>
public sealed class TransformTracker : Component
{
    [Authored("follows")]
    Transform _transform;

    [Unused]
    public Transform GetRelativeTransform() => _transform;

    public void SetTransform(Transform transform)
    {
        _transform = transform;
        // Copies at once, so the object does not wait for the next frame.
        Frame();
    }

    protected override void Frame()
    {
        if (_transform)
        {
            Transform.Position = _transform.Position;
            Transform.Rotation = _transform.Rotation;
        }
    }
}
