namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>Rotates an object about the vertical axis while the player drags.</summary>
public sealed class ObjectRotator : Component
{
    const float DegreesPerScreenWidth = -1000;
    const float ReturnSeconds = 0.25f;

    [Authored]
    Transform _rotatedObject;
    bool _isHeroRotated;
    bool _IsAnimated;

    /// <summary>The angles at the start of the drag.</summary>
    Vector3 _currentRotate;

    /// <param name="inside">
    /// Whether the pointer is in the area for rotating. Only a drag that starts there has an effect.
    /// </param>
    public void SetRotation(MouseMoveData moveData, bool inside)
    {
        if (_IsAnimated)
            return; // GoDefaultRotation has ended the drag.

        if (moveData.IsStarted && inside)
        {
            _isHeroRotated = true;
            _currentRotate = _rotatedObject.Euler;
        }
        else if (moveData.IsEnded)
        {
            _isHeroRotated = false;
        }
        else if (_isHeroRotated)
        {
            // DeltaMove is counted from the start of the drag, and _currentRotate contains the angles at that time.
            float degrees = GetRelativeDeltaMove(moveData.DeltaMove).X * DegreesPerScreenWidth;
            _rotatedObject.Euler = _currentRotate + new Vector3(0, degrees, 0);
        }
    }

    public void GoDefaultRotation(bool animated)
    {
        var defaultAngles = _rotatedObject.Euler with { Y = 0 };
        if (!animated)
        {
            _rotatedObject.Euler = defaultAngles;
            return;
        }

        // Ends the drag here, because its end is ignored during the animation.
        _IsAnimated = true;
        _isHeroRotated = false;
        _rotatedObject.RotateTo(defaultAngles, ReturnSeconds).OnComplete(() => _IsAnimated = false);
    }

    public Vector2 GetRelativeDeltaMove(Vector2 delta) => delta / new Vector2(Device.Width, Device.Height);
}
