namespace Korvo.Engine;

/// <summary>What can be sent on the <see cref="Channel"/>.</summary>
public abstract class ChannelMessage;
