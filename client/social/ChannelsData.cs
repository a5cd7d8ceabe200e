namespace Korvo.Social;

using Korvo.Core.DataProvider;

/// <summary>The chat channels that the server has opened for the player.</summary>
[DataRoot("ChannelsData")]
public sealed class ChannelsData
{
    public bool IsChatEnabled;
}
