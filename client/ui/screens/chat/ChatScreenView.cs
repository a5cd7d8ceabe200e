namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;
using Korvo.UI.LocalizationCompoponents;
using Korvo.UI.Windows;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The chat: the channels, the messages of the selected one, and the writer of the tapped message.</summary>
public sealed class ChatScreenView : BaseWindow
{
    /// <summary>Seconds for which a message must be visible before it is marked as read.</summary>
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

    /// <summary>Whether the screen must be updated in the next frame. Many messages can arrive in one frame.</summary>
    bool _isOutdated;
    ChannelInfo _shownChannel;

    /// <summary>Whether the player has just opened this chat from his list of friends.</summary>
    bool _isOpenedFromFriends;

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

    /// <summary>The channel that the player selected last, or wrote in last.</summary>
    static string LastChannel
    {
        get => Prefs.GetString(PlayerPrefsConst.LAST_CHAT_CHANNEL);
        set => Prefs.Set(PlayerPrefsConst.LAST_CHAT_CHANNEL, value);
    }

    bool IsAtEnd => _gridCarouselDataView.IsAtEnd || AreRemainingMuted;

    /// <summary>
    /// Whether only messages from muted players are below the visible part. The list does not scroll for those, so it
    /// may still be treated as scrolled to its end.
    /// </summary>
    bool AreRemainingMuted =>
        Channel
            .ReceivedMessages.Skip(_gridCarouselDataView.GetElementsInViewport().Last)
            .All(message => message.IsMuted);

    // ---- lifecycle ----

    protected override void Created()
    {
        base.Created();
        _context = GetComponent<ContextDataViewModel>();
        _input.Limit = Korvo.Protocol.ChatText.MaxLength;
        _input.ShowLength(_writtenLength, from: Korvo.Protocol.ChatText.MaxLength * 4 / 5);
        _input.Changed += text =>
        {
            if (_shownChannel == null)
                return;
            _channelsData.Unsent[_shownChannel.Id] = text;
            // The text also changes when another channel is shown, but then the player has not written it.
            if (_input.IsFocused)
                LastChannel = _shownChannel.Id;
        };
        _input.Submitted += Send;
        _input.FocusLost += OnEndEdit;
        _gridCarouselDataView.OnScrollChanged += _ => RestartReadTimer();
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        Subscribe(CHAT_CATEGORY_SELECTED, OnChannelSelected);
        Subscribe(NEED_CLOSE_CHAT_SCREEN, () => _needCloseChatScreen = true);
        Subscribe(UPDATE_CHAT_UI, OnMessagesChanged);
        // Restarts the timer here too, because messages in a short list that does not scroll must also be marked as
        // read.
        Subscribe(NEW_CHAT_MESSAGE, RestartReadTimer);
        SelectChannel();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isOpenedFromFriends = PreviousNodeName == FriendsScreenView.NodeName;
        _chatController.OnChannelsDataReceived += OnChannelsDataReceived;
        RunWhenHidden(() => _chatController.OnChannelsDataReceived -= OnChannelsDataReceived);
        Subscribe<ChatChannelCreatedSignal>(OnChannelCreated);
        Subscribe<FriendsDataUpdateSignal>(OnFriendsChanged);
        Subscribe<DuelEnded>(_ => _isOutdated = true); // The player can challenge his friends again.
        _channelsData.OnAnyMessageReceived += OnAnyMessageReceived;
        RunWhenHidden(() => _channelsData.OnAnyMessageReceived -= OnAnyMessageReceived);
        _channelsData.OnAnyChannelNewStatusChanged += OnStatusChanged;
        RunWhenHidden(() => _channelsData.OnAnyChannelNewStatusChanged -= OnStatusChanged);
        RestartReadTimer();
    }

    protected override void OnTransitionEnd()
    {
        // The player may want to read new messages in other channels before he writes.
        bool hasNewsElsewhere = _channelsData.TotalNewMessagesCount != Channel?.NewMessagesCount;
        if (_needCloseChatScreen)
            GameEventMessage.SendBack(Object);
        else if (!_localPrefs.IsChatRulesAccepted)
            Raise(SHOW_CHAT_RULES_POPUP_VIEW);
        else if (_isOpenedFromFriends || !hasNewsElsewhere)
            FocusInput();
    }

    protected override void PrepareHide()
    {
        _needCloseChatScreen = false;
        if (Channel != null)
            Channel.IsBeingRead = false;
        base.PrepareHide();
    }

    // ---- events from the server ----

    /// <summary>
    /// Selects the same channel again, because its tab has been replaced. If the channel no longer exists, shows
    /// another one.
    /// </summary>
    void OnChannelsDataReceived()
    {
        if (!_channelsData.IsChatEnabled || _channelsData.ActiveChannels.Count == 0)
        {
            GoBackIfOpen();
            return;
        }

        if (FindTab(Channel?.Id) is { } tab)
            SelectTab(tab);

        if (Channel?.Id != _shownChannel?.Id)
        {
            if (_input.IsFocused)
                UiInput.SetFocus(null); // stops the input, because its channel no longer exists
            if (_shownChannel?.ClanInfo == null) // After leaving a clan, the player gets another message.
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
            SelectTab(tab);
            Raise(CHAT_CATEGORY_SELECTED);
        }
    }

    /// <summary>Updates the list after a message was removed or replaced, which can change the next one too.</summary>
    void OnMessagesChanged()
    {
        _isOutdated = true;
        KeepScrolledToEnd();
    }

    void OnAnyMessageReceived(string text) => KeepScrolledToEnd();

    void KeepScrolledToEnd()
    {
        if (IsAtEnd)
            Clock.NextFrame(ScrollToLastMessage, this);
    }

    void ScrollToLastMessage()
    {
        if (Channel is not { IsChannelEmpty: false } channel)
            return;
        // Scrolls to the end if new rows are not measured yet, because ScrollToElement could miss the last one.
        if (_gridCarouselDataView.IsAllLoaded)
            _gridCarouselDataView.ScrollToElement(
                channel.GetLastMessage(),
                channel.GetLastMessageIndex(),
                isInstant: false
            );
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
            DeselectMissingMessage();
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

    void RestartReadTimer()
    {
        _isNeedUpdateNewStatus = true;
        _updateTimer = ReadingTime;
    }

    // ---- the channel ----

    ChatChannelCategory FindTab(string channelId) =>
        _tabStorage
            .ChatChannelsData?.Categories.OfType<ChatChannelCategory>()
            .FirstOrDefault(tab => tab.ChannelId == channelId);

    void SelectTab(ChatChannelCategory tab)
    {
        _cache.AddCacheData(UIConst.SELECTED_CHAT_CATEGORY_CACHE_NAME, tab);
        _tabStorage.ChatChannelsData.SelectedCategory = tab;
        _tabLayout.SetSelectedElementIndex(tab.Index);
    }

    void OnChannelSelected()
    {
        SelectChannel();
        LastChannel = Channel?.Id;
        FocusInput();
    }

    /// <summary>
    /// Shows the selected channel. The list scrolls to where the player left it. A channel that he has not seen yet
    /// starts with its newest messages.
    /// </summary>
    void SelectChannel()
    {
        // Finds the tab by its id, because the cache may still contain a tab from before the last update of the
        // channels.
        var selected = _cache.GetData<ChatChannelCategory>(UIConst.SELECTED_CHAT_CATEGORY_CACHE_NAME);
        var tab = FindTab(selected?.ChannelId) ?? FindTab(Channel?.Id);
        if (tab == null)
            return;

        StoreScrollPosition(Channel);
        SelectTab(tab);
        _channelsData.SelectChannel(tab.ChannelId);
        ShowChannel();
    }

    /// <summary>
    /// Stores the scroll position of a channel. If the list is at its end, the next visit starts with the newest
    /// messages.
    /// </summary>
    void StoreScrollPosition(ChannelInfo channel)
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
        _shownChannel = channel;
        _input.Text = _channelsData.Unsent.GetValueOrDefault(channel.Id);
        channel.IsBeingRead = true;
        _gridCarouselDataView.SetScrollCorrectionMethod(
            (content, view) =>
            {
                bool hasStoredPosition = channel.IsLastPositionInitiated;
                if (!hasStoredPosition)
                {
                    float end = content - view;
                    channel.SetCurrentScrollValue(end);
                    channel.IsLastPositionInitiated = true;
                }
                return (hasStoredPosition, channel.LastContentPosition);
            }
        );

        DeselectMissingMessage();
        _context.ExecuteUpdate();
        RestartReadTimer();
    }

    /// <summary>Deselects the tapped message if it is not in this channel any more.</summary>
    void DeselectMissingMessage()
    {
        var selected = _cache.GetData<UserChatMessage>(UIConst.SELECTED_CHAT_MESSAGE_CACHE_NAME);
        if (selected == null)
            return;

        bool isInChannel = Channel?.ReceivedMessages.Contains(selected) == true;
        if (!isInChannel)
            _cache.AddCacheData(UIConst.SELECTED_CHAT_MESSAGE_CACHE_NAME, data: null);
    }

    // ---- writing ----

    /// <summary>Sends the text when the button is clicked, and focuses the text field again.</summary>
    public void SendEvent()
    {
        Send(_input.Text);
        FocusInput();
    }

    /// <summary>
    /// Keeps the text field focused after Enter and after a tap on the list of messages. After a tap elsewhere, the
    /// player may want to do something else.
    /// </summary>
    void OnEndEdit(string text)
    {
        bool isEntered = PlayerInput.WasKeyPressedOrRepeated(Key.Enter);
        if (isEntered)
            Send(text);

        bool hasTappedMessages = !UiInput.FocusedObject && _chatScroll.Object.Rect.Contains(PlayerInput.Pointer);
        if (isEntered || hasTappedMessages)
            FocusInput();
    }

    /// <summary>
    /// Focuses the text field, but only in the channel that the player used last. In another channel, he could send a
    /// message to everybody that was meant for a friend.
    /// </summary>
    void FocusInput()
    {
        if (LastChannel == "" || LastChannel == Channel?.Id)
            _input.Focus();
    }

    /// <summary>Sends the text and clears the field, but not during the pause between two messages.</summary>
    void Send(string text)
    {
        if (string.IsNullOrWhiteSpace(text) || Channel is not { IsSendDelayActive: false })
            return;
        _chatController.SendMessageToChannel(Channel.Id, text);
        _input.Text = "";
        ScrollToLastMessage(); // so that the list scrolls to the new message when it arrives
    }
}
