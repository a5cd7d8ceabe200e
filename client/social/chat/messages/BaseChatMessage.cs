namespace Korvo.Social;

using System.Globalization;
using Korvo.Core;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>An entry in a channel: a player's message, or an entry that the game adds, such as a date.</summary>
[Discriminator(nameof(MessageType))]
public class BaseChatMessage
{
    /// <summary>Raised when the player may have muted or unmuted the writer.</summary>
    public event Action<bool> OnMuteStatusChanged;

    /// <summary>
    /// An id that only this client uses. For players' messages, unique in all channels, unlike <see cref="ServerId"/>.
    /// </summary>
    public int Id;

    /// <summary>
    /// The server's id of the message. Null for entries that the game adds. If a notice replaces a message, it gets the
    /// id of the message.
    /// </summary>
    public string ServerId;

    /// <summary>The text of the message. For entries that the game adds, a text key.</summary>
    public string Text;

    /// <summary>In Unix seconds, by the server's clock.</summary>
    public int TimeStamp;
    public ChatRules ChatRules;

    /// <summary>Whether the previous message in the channel is by the same player.</summary>
    public bool IsLastMessageHaveSameOwner;

    protected string _channelId;
    protected ChannelTypes _channelType;

    /// <summary>Receives the id of a player, and whether all players in a muted channel count as muted.</summary>
    protected Func<int, bool, bool> muteStatusGetter;
    protected Action<int, bool> muteStatusSetter;
    protected int _playerLoginId;
    protected bool isViewed;
    bool _isLocalTimeCreated;
    string _messageLocalTime;
    protected GameMessenger _gameMessenger;

    [Unused]
    public virtual ChatMessageType MessageType { get; set; }
    public virtual string ContentText => Text;
    public virtual bool IsViewed
    {
        get => isViewed;
        set => isViewed = value;
    }
    public List<MessageButton> MessageButtons => GetMessageButtons();

    /// <summary>Whether the player has muted the writer. A muted channel does not count.</summary>
    public bool IsMuted => muteStatusGetter?.Invoke(GetOwnerId(), false) ?? false;

    /// <summary>The time as "HH:mm", calculated once.</summary>
    public string ShortTime
    {
        get
        {
            if (!_isLocalTimeCreated)
            {
                _isLocalTimeCreated = true;
                _messageLocalTime = TimeTools.GetLocalTime(TimeStamp).ToString("HH:mm", CultureInfo.InvariantCulture);
            }
            return _messageLocalTime;
        }
    }

    /// <summary>
    /// Returns the id of the writer, for players' messages. All other entries return their own id, which can equal that of
    /// a player, so check the type first if it matters.
    /// </summary>
    public virtual int GetOwnerId() => Id;

    [Unused]
    public virtual void SetOwnerId(int newOwnerId) { }

    public virtual void SetSameOwnerMode(bool isLastMessageHaveSameOwner) =>
        IsLastMessageHaveSameOwner = isLastMessageHaveSameOwner;

    [Unused]
    public virtual bool IsNeedReactOnClick() => false;

    public virtual List<MessageButton> GetMessageButtons() => [];

    public virtual void SetGameMessenger(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    public void MarkMessageAsViewed() => IsViewed = true;

    public void SetPlayerLoginId(int id) => _playerLoginId = id;

    public void SetChannelInfo(string channelId, ChannelTypes channelType)
    {
        _channelId = channelId;
        _channelType = channelType;
    }

    public void SetMuteGetter(Func<int, bool, bool> getter, Action<int, bool> setter)
    {
        muteStatusGetter = getter;
        muteStatusSetter = setter;
    }

    public void SetMuteStatus(bool isMuted) => muteStatusSetter?.Invoke(GetOwnerId(), isMuted);

    public void TriggerMuteStatusChanging() => OnMuteStatusChanged?.Invoke(IsMuted);
}

/// <summary>The types of messages, by which <see cref="ChannelsData.ParseMessage"/> finds their class.</summary>
public enum ChatMessageType
{
    SystemAlertMessage = 0,
    UserChatMessage = 1,
    GreetingsMessage = 2,
    DateMessage = 3,
    ModeratorChatMessage = 4,
}
