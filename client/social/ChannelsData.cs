namespace Korvo.Social;

using Korvo.Core.DataProvider;

/// <summary>The chat channels that the server has opened for the player.</summary>
[DataRoot("ChannelsData")]
public sealed class ChannelsData
{
    public bool IsChatEnabled;

    public event Action OnAnyChannelNewStatusChanged;

    /// <summary>Unread, in all channels together.</summary>
    public int TotalNewMessagesCount
    {
        get;
        set
        {
            field = value;
            OnAnyChannelNewStatusChanged?.Invoke();
        }
    }
}
