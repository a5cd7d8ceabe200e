namespace Korvo.UI.Windows;

using Korvo.Engine;
using Korvo.Extensions;

/// <summary>The town's screen for a new player. The tutorial shows its only button, which leads to a battle.</summary>
public sealed class TutorialCityScreenView : BaseWindow
{
    const string TUTORIAL_CITY_SHOW_BUTTON = "ShowTutorialCityButton";

    [Authored("battle")]
    SceneObject _battleButton;

    protected override void Started()
    {
        base.Started();
        _uiMessenger.Subscribe(TUTORIAL_CITY_SHOW_BUTTON, _ => _battleButton.SetActive(true)).AddTo(Object);
    }
}
