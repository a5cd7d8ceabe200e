namespace Korvo.Game.Player;

using System.Numerics;

/// <summary>A straight line on the map to a mission that does not lie on one of the curved paths.</summary>
public sealed record MissionLink(Vector2 MissionPosition, Vector2 NextMissionPosition, bool NextMissionCloseStatus);
