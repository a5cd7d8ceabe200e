namespace Korvo.Core.Signals;

/// <summary>A private channel is ready to be shown.</summary>
public sealed class ChatChannelCreatedSignal(string channel) : IGameSignal
{
    public string ChannelId => channel;
}
