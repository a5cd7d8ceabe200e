namespace Korvo.UI.Widgets;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using Korvo.UI.LocalizationCompoponents;

/// <summary>A button that starts an automatic battle. Its style and title depend on the chance of winning.</summary>
public sealed class AutoBattleButtonControl : AbstractDataView
{
    /// <summary>The style and title for one <see cref="AutoBattleProbability"/>.</summary>
    public sealed class ButtonSettings
    {
        [Authored]
        public AutoBattleProbability Probability;

        /// <summary>The style of the button in all its states.</summary>
        [Authored]
        public Style Button;

        /// <summary>The style of the background of the title.</summary>
        [Authored]
        public Style Title;

        [Authored]
        public string TitleTextKey;
    }

    [Authored("button")]
    Box _button;

    [Authored("plate")]
    Box _title;

    [Authored("title")]
    UniversalTextComponent _titleText;

    [Authored]
    ButtonSettings[] _settings = [];

    string _titleTextKey;

    [Inject]
    void Construct(GameMessenger gameMessenger) =>
        gameMessenger.Subscribe<LocalizationUpdateSignal>(_ => UpdateTitle()).AddTo(Object);

    protected override void SetOutput(object obj)
    {
        if (GetObjectValue(obj) is AutoBattleProbability probability)
            SetProbability(probability);
    }

    /// <summary>Shows the chance of winning the automatic battle.</summary>
    public void SetProbability(AutoBattleProbability probability)
    {
        var settings = Array.Find(_settings, settings => settings.Probability == probability);
        if (settings == null)
            return;

        _button.Style = settings.Button;
        _title.Style = settings.Title;
        _titleTextKey = settings.TitleTextKey;
        UpdateTitle();
    }

    [Unused]
    public void SetFail() => SetProbability(AutoBattleProbability.Fail);

    [Unused]
    public void SetMostlyFailed() => SetProbability(AutoBattleProbability.MostlyFailed);

    [Unused]
    public void SetSoSo() => SetProbability(AutoBattleProbability.SoSo);

    [Unused]
    public void SetMostlySuccess() => SetProbability(AutoBattleProbability.MostlySuccess);

    [Unused]
    public void SetSuccess() => SetProbability(AutoBattleProbability.Success);

    [Unused]
    public void SetPointless() => SetProbability(AutoBattleProbability.Pointless);

    void UpdateTitle()
    {
        if (_titleTextKey != null)
            _titleText.SetText(_titleTextKey.Translate());
    }
}
