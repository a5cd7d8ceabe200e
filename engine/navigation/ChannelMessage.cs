namespace Korvo.Engine;

/// <summary>The base class of all messages on the <see cref="Channel"/>.</summary>
public abstract class ChannelMessage;
