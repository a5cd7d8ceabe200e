/*
 * Looks up the text for _key when the component is created, and again on each
 * LocalizationUpdateSignal. Both paths go through SetLocalization, which a subclass can override.
 * Construct must run before Created, or no language update arrives.
 */
namespace Korvo.UI.LocalizationCompoponents;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;

/// <summary>Shows the text for a key, and updates it when the language changes.</summary>
public class LocalizationTextComponent : Component
{
    [Authored]
    protected UniversalTextComponent _textComponent;

    [Authored, RefersTo(RefersToAttribute.Text)]
    protected string _key;
    bool _isSubscribed;
    GameMessenger _gameMessenger;

    /// <summary>
    /// Raised after the label has its new text. HeaderTextComponent replaces SetLocalization
    /// without calling the base, so it does not raise this.
    /// </summary>
    public event Action OnLocale;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    [Unused]
    public string GetKey() => _key;

    protected override void Created()
    {
        SetLocalization();
        // Without a messenger the text is still set once, above. The flag prevents a second
        // subscription.
        if (_isSubscribed || _gameMessenger == null)
            return;
        _isSubscribed = true;
        _gameMessenger.Subscribe<LocalizationUpdateSignal>(OnLocalizationUpdate)?.AddTo(Object);
    }

    protected virtual void SetLocalization()
    {
        if (_key == null)
            return; // the key comes from data, and the data view sets the text itself
        if (!_textComponent)
        {
            VantorLog.Log(LogCategory.UI, nameof(LocalizationTextComponent));
            return;
        }
        _textComponent.SetText(Localization.Text(_key, showUnfoundKey: true));
        OnLocale?.Invoke();
    }

    protected virtual void OnLocalizationUpdate(LocalizationUpdateSignal signal) => SetLocalization();
}
