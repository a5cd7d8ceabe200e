namespace Korvo.Social;

using System.Globalization;
using Korvo.Core;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>One line of a channel: a player's message, or what the game puts among them.</summary>
[Discriminator(nameof(MessageType))]
public class BaseChatMessage
{
    /// <summary>Whether the writer is muted was told anew.</summary>
    public event Action<bool> OnMuteStatusChanged;

    /// <summary>Unlike the server's id it is never the same for two messages, whatever their channels.</summary>
    public int Id;

    /// <summary>Null for what no player has written. What stands for a message that is gone keeps its id.</summary>
    public string ServerId;

    /// <summary>What was written, or the key of a text.</summary>
    public string Text;

    /// <summary>The server's time.</summary>
    public int TimeStamp;
    public ChatRules ChatRules;

    /// <summary>The message before it in the channel is by the same player.</summary>
    public bool IsLastMessageHaveSameOwner;

    protected string _channelId;
    protected ChannelTypes _channelType;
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
    public bool IsMuted => muteStatusGetter?.Invoke(GetOwnerId(), false) ?? false;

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

/// <summary>The kinds of messages. A stored message names its class by them.</summary>
public enum ChatMessageType
{
    SystemAlertMessage = 0,
    UserChatMessage = 1,
    GreetingsMessage = 2,
    DateMessage = 3,
    ModeratorChatMessage = 4,
}
