namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Remote;

/// <summary>A channel of the chat: its members, its messages, and up to when the player has read them.</summary>
public sealed partial class ChannelInfo(
    ChatChannelDto dto,
    AllChannelConfigs allChannelConfigs,
    MuteController muteController,
    GameMessenger gameMessenger
) : IDisposable
{
    /// <summary>The time of the newest message that the player has seen. Stored on the device.</summary>
    int _lastMessageTime = Prefs.GetInt(GetLastTimeKey(dto.Id));

    /// <summary>The device's time at which the player has last sent a message.</summary>
    DateTimeOffset _lastMessageSendDate;

    public event Action OnChannelDataUpdated;

    [Unused]
    public event Action<bool> OnChannelMuteStateChanged;

    public string Id { get; } = dto.Id;
    public ChannelTypes ChannelType { get; } = dto.ChannelType;
    public bool IsPrivate => ChannelType == ChannelTypes.Private;

    /// <summary>The minimum time between two messages of the player, in seconds; 0 for no limit.</summary>
    public int MaxSendDelay { get; } = dto.MessageTimeout;
    public List<PlayerInfo> PlayerInfos { get; private set; } = [.. dto.PlayerInfos ?? []];

    /// <summary>Null if the channel does not belong to a clan.</summary>
    public ClanShortInfoDto ClanInfo { get; private set; } = dto.ClanShortInfo;

    /// <summary>The scroll position of the list of messages.</summary>
    public float LastContentPosition { get; private set; }
    public bool IsLastPositionInitiated;

    static string GetLastTimeKey(string id) => "LastTime_" + id;

    public void UpdateData(ChatChannelDto record)
    {
        PlayerInfos = [.. record.PlayerInfos ?? []];
        ClanInfo = record.ClanShortInfo;
        OnChannelDataUpdated?.Invoke();
    }

    /// <summary>Returns null if there is no other player in the channel.</summary>
    public PlayerInfo GetOtherPlayerInfo(int loginId) => PlayerInfos.Find(info => info.LoginId != loginId);

    public void SetCurrentScrollValue(float position) => LastContentPosition = position;

    public int GetLastMessageTime() => _lastMessageTime;

    public void SetLastMessageTime(int time)
    {
        _lastMessageTime = time;
        Prefs.Set(GetLastTimeKey(Id), time);
    }

    // ---- minimum time between messages ----

    public bool IsSendDelayActive => GetIsSendDelayActive();

    [Unused]
    public int CurrentDelaySeconds => MaxSendDelay - (int)SinceLastMessage.TotalSeconds;
    TimeSpan SinceLastMessage => Clock.WallClock.GetUtcNow() - _lastMessageSendDate;

    public bool GetIsSendDelayActive() => MaxSendDelay != 0 && SinceLastMessage.TotalSeconds < MaxSendDelay;

    public void UpdateMessageTimeout() => _lastMessageSendDate = Clock.WallClock.GetUtcNow();

    // ---- muting ----

    public bool IsChannelMuted() => muteController.IsChannelMuted(ChannelType, Id);

    /// <param name="isNeedConsiderChannelMute">
    /// Whether all messages count as muted while the player has muted the channel.
    /// </param>
    public bool IsMessageMuted(int ownerId, bool isNeedConsiderChannelMute) =>
        isNeedConsiderChannelMute && IsChannelMuted() || muteController.IsMuted(ChannelType, Id, ownerId);

    public void SutMuteStatusForOwner(int ownerId, bool muteStatus)
    {
        bool hasChanged = muteController.SetMessageMuteState(ChannelType, Id, ownerId, muteStatus);
        if (hasChanged)
            UpdateMuteStatus(ownerId);
    }

    public void UpdateMuteStatus(int ownerId)
    {
        foreach (var message in ReceivedMessages)
        {
            if (message.GetOwnerId() == ownerId)
                message.TriggerMuteStatusChanging();
        }
        CalculateResultNewStatus(); // The status of the unread messages depends on who is muted.
    }

    [Unused]
    public void UpdateAllMuteStatuses()
    {
        foreach (var message in ReceivedMessages)
            message.TriggerMuteStatusChanging();
    }

    [Unused]
    public void SetChannelMuteState(bool newState)
    {
        bool hasChanged = muteController.SetChannelMuteState(ChannelType, Id, newState);
        if (!hasChanged)
            return;

        OnChannelMuteStateChanged?.Invoke(newState);
        UpdateAllMuteStatuses();
        CalculateResultNewStatus(); // The status of the unread messages depends on the muting.
    }

    public void Dispose()
    {
        foreach (var message in ReceivedMessages)
            (message as IDisposable)?.Dispose();
    }

    public sealed class Factory : Factory<ChatChannelDto, ChannelInfo>;
}
