namespace Korvo.Game.InGameEvents;

using Korvo.Engine;

/// <summary>How a text on the banner of an event looks.</summary>
public sealed record PlatformEventTextEntity(float TextSize, Color TopColor, Color DownColor, TextAlignmentType TextAlignmentType);

public enum TextAlignmentType { bottomCenter, bottomLeft, bottomRight, center, centerLeft, centerRight, topCenter, topLeft, topRight }
