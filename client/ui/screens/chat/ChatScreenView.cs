namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;
using Korvo.UI.LocalizationCompoponents;
using Korvo.UI.Windows;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The channels of the chat at the left, what is said in the chosen one, and who has written the message that was
/// tapped.
/// </summary>
public sealed class ChatScreenView : BaseWindow
{
    /// <summary>Seconds for which a message must have been in sight to count as read.</summary>
    const float ReadingTime = 1;

    [Authored("messages")]
    GridCarouselDataView _gridCarouselDataView;

    [Authored("input")]
    TextField _input;

    [Authored("written")]
    UniversalTextComponent _writtenLength;

    [Authored("tabs")]
    TabLayout _tabLayout;

    [Authored("scroll")]
    ScrollView _chatScroll;
    ContextDataViewModel _context;

    ChannelsData _channelsData;
    ChatController _chatController;
    TabStorage _tabStorage;
    CacheDataController _cache;
    PlayerPrefsStorage _localPrefs;
    NotificationController _notifications;

    bool _isNeedUpdateNewStatus;
    bool _needCloseChatScreen;
    float _updateTimer;

    /// <summary>Many messages can come in one frame; the screen is renewed once.</summary>
    bool _isOutdated;
    ChannelInfo _shown;

    /// <summary>The player has come from his friends, to the one whom he has picked there.</summary>
    bool _isPicked;

    [Inject]
    void Construct(
        ChannelsData channelsData,
        ChatController chatController,
        TabStorage tabStorage,
        CacheDataController cache,
        PlayerPrefsStorage localPrefs,
        NotificationController notifications
    )
    {
        _channelsData = channelsData;
        _chatController = chatController;
        _tabStorage = tabStorage;
        _cache = cache;
        _localPrefs = localPrefs;
        _notifications = notifications;
    }

    ChannelInfo Channel => _channelsData.SelectedChannel;

    /// <summary>The one that the player has picked or written in last.</summary>
    static string LastChannel
    {
        get => Prefs.GetString(PlayerPrefsConst.LAST_CHAT_CHANNEL);
        set => Prefs.Set(PlayerPrefsConst.LAST_CHAT_CHANNEL, value);
    }

    bool IsAtEnd => _gridCarouselDataView.IsAtEnd || IsRestMuted;

    /// <summary>
    /// What muted writers say does not move the list, so at its end some of that may be out of sight.
    /// </summary>
    bool IsRestMuted =>
        Channel
            .ReceivedMessages.Skip(_gridCarouselDataView.GetElementsInViewport().Last)
            .All(message => message.IsMuted);

    // ---- its life ----

    protected override void Created()
    {
        base.Created();
        _context = Get<ContextDataViewModel>();
        _input.Limit = Korvo.Protocol.ChatText.Longest;
        _input.ShowLength(_writtenLength, from: Korvo.Protocol.ChatText.Longest * 4 / 5);
        _input.Changed += text =>
        {
            if (_shown == null)
                return;
            _channelsData.Unsent[_shown.Id] = text;
            if (_input.IsFocused)
                LastChannel = _shown.Id;
        };
        _input.Submitted += Send;
        _input.Ended += OnEndEdit;
        _gridCarouselDataView.OnScrollChanged += StartReading;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        Listen(CHAT_CATEGORY_SELECTED, OnChannelPicked);
        Listen(NEED_CLOSE_CHAT_SCREEN, () => _needCloseChatScreen = true);
        Listen(UPDATE_CHAT_UI, Renew);
        // A list that is not full yet does not scroll, and what comes there is read too.
        Listen(NEW_CHAT_MESSAGE, () => StartReading(0));
        SelectChannel();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isPicked = ComesFrom == FriendsScreenView.NodeName;
        _chatController.OnChannelsDataReceived += OnChannelsDataReceived;
        WhenHidden(() => _chatController.OnChannelsDataReceived -= OnChannelsDataReceived);
        Listen<ChatChannelCreatedSignal>(OnChannelCreated);
        Listen<FriendsDataUpdateSignal>(OnFriendsChanged);
        Listen<DuelEnded>(_ => _isOutdated = true);
        _channelsData.OnAnyMessageReceived += OnAnyMessageReceived;
        WhenHidden(() => _channelsData.OnAnyMessageReceived -= OnAnyMessageReceived);
        _channelsData.OnAnyChannelNewStatusChanged += OnStatusChanged;
        WhenHidden(() => _channelsData.OnAnyChannelNewStatusChanged -= OnStatusChanged);
        StartReading(0);
    }

    protected override void OnTransitionEnd()
    {
        if (_needCloseChatScreen)
            GameEventMessage.SendBack(Object);
        else if (!_localPrefs.IsChatRulesAccepted)
            Raise(SHOW_CHAT_RULES_POPUP_VIEW);
        else if (_isPicked || _channelsData.TotalNewMessagesCount == Channel?.NewMessagesCount)
            GoOnWriting(); // Else he may have come to answer somebody else.
    }

    protected override void PrepareHide()
    {
        _needCloseChatScreen = false;
        if (Channel != null)
            Channel.IsBeingRead = false;
        base.PrepareHide();
    }

    // ---- what comes from the server ----

    /// <summary>
    /// The tabs were made anew, so the chosen one is found again by its channel. Another takes the place of a channel
    /// that is gone.
    /// </summary>
    void OnChannelsDataReceived()
    {
        if (!_channelsData.IsChatEnabled || _channelsData.ActiveChannels.Count == 0)
        {
            GoBackIfOpen();
            return;
        }
        if (TabOf(Channel?.Id) is { } tab)
            Choose(tab);
        if (Channel?.Id != _shown?.Id)
        {
            if (_input.IsFocused)
                UiInput.Select(null); // Those to whom he was writing are gone.
            if (_shown?.ClanInfo == null) // Whoever loses his clan is told so wherever he is.
                _notifications.ShowToast("chat.no_longer_in");
            ShowChannel();
        }
        _isOutdated = true;
    }

    void OnChannelCreated(ChatChannelCreatedSignal signal)
    {
        var tabs = _tabStorage.ChatChannelsData.Categories.OfType<ChatChannelCategory>();
        foreach (var tab in tabs.Where(tab => tab.ChannelId == signal.ChannelId).ToList())
        {
            Choose(tab);
            Raise(CHAT_CATEGORY_SELECTED);
        }
    }

    /// <summary>A line may have been taken out, and the one below it grown by the name of its writer.</summary>
    void Renew()
    {
        _isOutdated = true;
        StayAtEnd();
    }

    void OnAnyMessageReceived(string text) => StayAtEnd();

    void StayAtEnd()
    {
        if (IsAtEnd)
            Clock.Next(ScrollToLastMessage, this);
    }

    void ScrollToLastMessage()
    {
        if (Channel is not { IsChannelEmpty: false } channel)
            return;
        // Among many new rows, those that are not measured yet would leave the last one out of sight.
        if (_gridCarouselDataView.IsAllLoaded)
            _gridCarouselDataView.ScrollToElement(channel.GetLastMessage(), channel.GetLastMessageIndex(), false);
        else
            _gridCarouselDataView.ScrollToEnd();
    }

    void OnStatusChanged(NewMessagesState state) => _isOutdated = true;

    void OnFriendsChanged(FriendsDataUpdateSignal signal) => _isOutdated = true;

    protected override void Frame()
    {
        if (_isOutdated)
        {
            _isOutdated = false;
            DropChosen();
            _context.ExecuteUpdate();
        }
        if (!_isNeedUpdateNewStatus || _gridCarouselDataView.IsDataViewBusy)
            return;
        _updateTimer -= Clock.UnscaledDelta;
        if (_updateTimer > 0)
            return;
        _isNeedUpdateNewStatus = false;
        Channel?.MarkMessagesAsViewed(_gridCarouselDataView.GetElementsInViewport());
    }

    void StartReading(float position)
    {
        _isNeedUpdateNewStatus = true;
        _updateTimer = ReadingTime;
    }

    // ---- the channel ----

    ChatChannelCategory TabOf(string channelId) =>
        _tabStorage
            .ChatChannelsData?.Categories.OfType<ChatChannelCategory>()
            .FirstOrDefault(tab => tab.ChannelId == channelId);

    void Choose(ChatChannelCategory tab)
    {
        _cache.AddCacheData(UIConst.SELECTED_CHAT_CATEGORY_CACHE_NAME, tab);
        _tabStorage.ChatChannelsData.SelectedCategory = tab;
        _tabLayout.SetSelectedElementIndex(tab.Index);
    }

    void OnChannelPicked()
    {
        SelectChannel();
        LastChannel = Channel?.Id;
        GoOnWriting();
    }

    /// <summary>
    /// Opens the tab that was picked. Where the player has left the list is kept for each channel; one that he has not
    /// seen yet begins with its newest messages.
    /// </summary>
    void SelectChannel()
    {
        // The tab in the cache may be older than the last list of channels.
        var picked = _cache.GetData<ChatChannelCategory>(UIConst.SELECTED_CHAT_CATEGORY_CACHE_NAME);
        if ((TabOf(picked?.ChannelId) ?? TabOf(Channel?.Id)) is not { } tab)
            return;
        Leave(Channel);
        Choose(tab);
        _channelsData.SelectChannel(tab.ChannelId);
        ShowChannel();
    }

    /// <summary>
    /// Notes where the list stands. A player who leaves it at its end comes back to what was said meanwhile, as if he
    /// saw the channel for the first time.
    /// </summary>
    void Leave(ChannelInfo channel)
    {
        if (channel == null)
            return;
        if (IsAtEnd)
            channel.IsLastPositionInitiated = false;
        channel.IsBeingRead = false;
        channel.SetCurrentScrollValue(_chatScroll.Content.AnchoredPosition.Y);
    }

    void ShowChannel()
    {
        var channel = Channel;
        _shown = channel;
        _input.Text = _channelsData.Unsent.GetValueOrDefault(channel.Id);
        channel.IsBeingRead = true;
        _gridCarouselDataView.SetScrollCorrectionMethod(
            (content, view) =>
            {
                if (channel.IsLastPositionInitiated)
                    return (true, channel.LastContentPosition);
                channel.SetCurrentScrollValue(content - view);
                channel.IsLastPositionInitiated = true;
                return (false, channel.LastContentPosition);
            }
        );
        DropChosen();
        _context.ExecuteUpdate();
        StartReading(0);
    }

    /// <summary>A message that was hidden or removed, or stands in another channel, is no longer looked at.</summary>
    void DropChosen()
    {
        var chosen = _cache.GetData<UserChatMessage>(UIConst.SELECTED_CHAT_MESSAGE_CACHE_NAME);
        if (chosen != null && Channel?.ReceivedMessages.Contains(chosen) != true)
            _cache.AddCacheData(UIConst.SELECTED_CHAT_MESSAGE_CACHE_NAME, null);
    }

    // ---- writing ----

    /// <summary>The click has taken the keyboard from the line.</summary>
    public void SendEvent()
    {
        Send(_input.Text);
        GoOnWriting();
    }

    /// <summary>
    /// A tap among the messages, or on what stands above them, does not keep the player from writing on. One beside
    /// them does: he may be on his way to another channel.
    /// </summary>
    void OnEndEdit(string text)
    {
        bool isEntered = Device.KeyDown(Key.Enter);
        if (isEntered)
            Send(text);
        if (isEntered || !UiInput.Selected && _chatScroll.Object.Rect.Contains(Device.Pointer))
            GoOnWriting();
    }

    /// <summary>
    /// The player can write at once. Whoever is not where he was, since that channel has gone or the game has begun
    /// anew, has to tap the line first, or he might tell everybody what was meant for a friend.
    /// </summary>
    void GoOnWriting()
    {
        if (LastChannel == "" || LastChannel == Channel?.Id)
            _input.Focus();
    }

    /// <summary>What cannot be sent yet stays written.</summary>
    void Send(string text)
    {
        if (string.IsNullOrWhiteSpace(text) || Channel is not { IsSendDelayActive: false })
            return;
        _chatController.SendMessageToChannel(Channel.Id, text);
        _input.Text = "";
        ScrollToLastMessage(); // From there the list follows what is new, and so his own words.
    }
}
