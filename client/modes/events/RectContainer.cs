namespace Korvo.Game.InGameEvents;

using System.Numerics;

/// <summary>How large a part of an event's banner is, and where it stands.</summary>
public sealed record RectContainer(Vector2 Size, Vector2 Position);
