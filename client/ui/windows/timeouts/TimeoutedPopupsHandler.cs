namespace Korvo.UI;

using Korvo.Const;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Asks the player before something is done, unless he has said that he does not want to be asked: then it is done at
/// once.
/// </summary>
public sealed class TimeoutedPopupsHandler(UIMessenger uiMessenger, TimeoutsStorage timeouts)
{
    /// <summary>One question.</summary>
    public class PopupData
    {
        /// <summary>The question itself, where the popup has none of its own.</summary>
        public string TextKey;
        public TimeoutType TimeOutType;
        public Action OnOk;
        public Action OnCancel;

        /// <summary>Ask in any case, and do not offer to be silent.</summary>
        public bool IgnoreTimeout;
    }

    /// <summary>What the popup that opens next is about.</summary>
    public PopupData Data { get; private set; }

    /// <param name="onShop">
    /// Leads who has too few of them to the shop, where the popup that asks must first be left in a way of its own.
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

    /// <param name="uiMessage">Opens the popup.</param>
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

/// <summary>Asks whether rubies may be spent.</summary>
public sealed class RubyWarningTimeoutedData : TimeoutedPopupsHandler.PopupData
{
    public long Price;

    /// <summary>Null where the shop simply opens.</summary>
    public Action OnShop;
}
