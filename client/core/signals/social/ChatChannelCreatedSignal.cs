namespace Korvo.Core.Signals;

/// <summary>A private channel was created and can be opened.</summary>
public sealed class ChatChannelCreatedSignal(string channel) : IGameSignal
{
    public string ChannelId => channel;
}
