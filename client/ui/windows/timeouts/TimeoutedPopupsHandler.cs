namespace Korvo.UI;

using Korvo.Const;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Asks the player for confirmation before an action. If he has switched the question off, the action runs at once.
/// </summary>
public sealed class TimeoutedPopupsHandler(UIMessenger uiMessenger, TimeoutsStorage timeouts)
{
    /// <summary>A question, and what happens after each answer.</summary>
    public class PopupData
    {
        /// <summary>The text of the question. Not needed if the popup has a text of its own.</summary>
        public string TextKey;
        public TimeoutType TimeOutType;
        public Action OnOk;
        public Action OnCancel;

        /// <summary>If true, the question is always asked, and the player cannot switch it off.</summary>
        public bool IgnoreTimeout;
    }

    /// <summary>The question for the popup that opens next.</summary>
    public PopupData Data { get; private set; }

    /// <param name="onShop">
    /// Opens the shop if the player has too few rubies. Only needed if the caller has to close its own popup first.
    /// </param>
    public void TryShowUseRubies(long price, Action onOk, Action onCancel, Action onShop = null) =>
        TryShowPopup(
            SHOW_USE_RUBY_POPUP_NODE,
            new RubyWarningTimeoutedData
            {
                Price = price,
                TimeOutType = TimeoutType.UseRuby,
                OnOk = onOk,
                OnCancel = onCancel,
                OnShop = onShop,
                IgnoreTimeout = price >= TimeoutedPopupsConst.USE_RUBY_IGNORE_TIMEOUT_THRESHOLD,
            }
        );

    public void TryShowTimeoutPopup(string textKey, Action onOk, Action onCancel) =>
        TryShowPopup(
            SHOW_DO_NOT_SHOW_AGAIN_POPUP_NODE,
            new()
            {
                TextKey = textKey,
                TimeOutType = TimeoutType.RefferalsShortcut,
                OnOk = onOk,
                OnCancel = onCancel,
            }
        );

    /// <param name="uiMessage">The message that opens the popup.</param>
    public void TryShowPopup(string uiMessage, PopupData data)
    {
        if (!data.IgnoreTimeout && !timeouts.IsEnded(data.TimeOutType))
        {
            data.OnOk?.Invoke();
            return;
        }
        Data = data;
        uiMessenger.Raise(uiMessage);
    }
}

/// <summary>The question whether the player wants to spend rubies.</summary>
public sealed class RubyWarningTimeoutedData : TimeoutedPopupsHandler.PopupData
{
    public long Price;

    /// <summary>Opens the shop; if null, the popup opens it itself.</summary>
    public Action OnShop;
}
