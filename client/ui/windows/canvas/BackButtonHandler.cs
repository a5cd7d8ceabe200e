namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Offers each press of the back button to the windows of the current screen, from front to back, until one uses it.
/// </summary>
sealed class BackButtonHandler : IDisposable
{
    readonly ViewCreator _viewCreator;

    /// <summary>All windows of the scene, from back to front.</summary>
    readonly List<BaseWindow> _sortedViews;
    readonly UIMessenger _uiMessenger;
    readonly bool _isFirstScene;

    /// <summary>Whether a scene is loading: at first this one, later the next one.</summary>
    bool _sceneLoadInProcess = true;

    /// <param name="isFirstScene">
    /// The first scene never reports that it has loaded. The back button works there all the time.
    /// </param>
    public BackButtonHandler(
        ViewCreator viewCreator,
        List<BaseWindow> sortedViews,
        UIMessenger uiMessenger,
        bool isFirstScene
    )
    {
        _viewCreator = viewCreator;
        _sortedViews = sortedViews;
        _uiMessenger = uiMessenger;
        _isFirstScene = isFirstScene;
        uiMessenger.Subscribe(GameEvents.SCENE_LOAD_START, OnSceneLoadStart);
        uiMessenger.Subscribe(GameEvents.SCENE_LOAD_COMPLETE, OnSceneLoadComplete);
        Channel.AddHandler<BackButtonMessage>(OnBackButtonPressed);
    }

    public void Dispose()
    {
        _uiMessenger.Unsubscribe(GameEvents.SCENE_LOAD_START, OnSceneLoadStart);
        _uiMessenger.Unsubscribe(GameEvents.SCENE_LOAD_COMPLETE, OnSceneLoadComplete);
        Channel.RemoveHandler<BackButtonMessage>(OnBackButtonPressed);
    }

    void OnSceneLoadStart(UIMessage message) => _sceneLoadInProcess = true;

    void OnSceneLoadComplete(UIMessage message) => _sceneLoadInProcess = false;

    void OnBackButtonPressed(BackButtonMessage message) =>
        Channel.Send(new BackButtonAnswerMessage(TryHandleBackButton()));

    /// <summary>Returns false if no window has used the press. The navigation then goes back.</summary>
    bool TryHandleBackButton()
    {
        bool isSceneLoading = _sceneLoadInProcess && !_isFirstScene;
        if (_viewCreator.IsTransitionInProcess || DialogWindow.IsAnyShowed || isSceneLoading)
        {
            // The message box handles the Escape key itself.
            VantorLog.PrecreatedLogs.SendBackButtonSkipLog();
            return true;
        }

        var window = OfferToWindows();
        if (window == null)
            return false;

        VantorLog.PrecreatedLogs.SendBackButtonHandleLog(window.Name);
        return true;
    }

    /// <summary>Closes a tooltip, or else lets a window react. Returns the window that has reacted, or null.</summary>
    BaseWindow OfferToWindows()
    {
        // The visible windows that belong to the current screen or popup, from front to back.
        var windows = _sortedViews.FindAll(window =>
            _viewCreator.IsNodeViewsContains(window.ViewName) && window.Object.ActiveInHierarchy
        );
        windows.Reverse();

        foreach (var window in windows)
            if (TryCloseTooltip(window))
                return window;
        foreach (var window in windows)
            if (window.HandleBackButton())
                return window;
        return null;
    }

    /// <summary>Closes the tooltip in front. Returns false if none is open.</summary>
    static bool TryCloseTooltip(BaseWindow window)
    {
        var tips = window.Object.GetComponentsInChildren<IClosedByBack>(includeInactive: false);
        for (int i = tips.Length - 1; i >= 0; i--)
            if (tips[i].CloseByBack())
                return true;
        return false;
    }
}
