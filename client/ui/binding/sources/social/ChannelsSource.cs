namespace Korvo.UI;

using Korvo.Social;

/// <summary>"ChannelsData": the channels of the chat.</summary>
public sealed class ChannelsSource(ChannelsData channelsData) : DataSource<ChannelsData>(channelsData);
