namespace Korvo.GameInput.Raycast;

using System.Numerics;

/// <summary>One press of the pointer, from the start to the release. Positions are in pixels.</summary>
public sealed class MouseMoveData
{
    /// <summary>True only in the first event for a press.</summary>
    public bool IsStarted;
    public bool IsEnded;
    public Vector2 StartPosition;
    public Vector2 CurrentPosition;

    /// <summary>The frontmost object under the pointer now; null if there is none.</summary>
    public RaycastObj RaycastObj;

    public Vector2 DeltaMove => CurrentPosition - StartPosition;
}
