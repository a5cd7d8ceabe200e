namespace Korvo.UI;

using Korvo.Social;

/// <summary>The data root "ChannelsData": the chat channels.</summary>
public sealed class ChannelsSource(ChannelsData channelsData) : DataSource<ChannelsData>(channelsData);
