namespace Korvo.GameInput.Raycast;

using System.Numerics;

/// <summary>One press of the pointer from its start to its end, in pixels.</summary>
public sealed class MouseMoveData
{
    /// <summary>True only when the press is told for the first time.</summary>
    public bool IsStarted;
    public bool IsEnded;
    public Vector2 StartPosition;
    public Vector2 CurrentPosition;

    /// <summary>What lies in front under the pointer now, or null.</summary>
    public RaycastObj RaycastObj;

    public Vector2 DeltaMove => CurrentPosition - StartPosition;
}
