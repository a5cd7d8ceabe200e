namespace Korvo.Desktop;

using Korvo.Engine;

/// <summary>
/// Shows the evening sky and the game's name, as on the loading screen, if the server takes long to start. The player
/// can close the window meanwhile.
/// </summary>
static class SplashScreen
{
    /// <summary>Seconds before the splash screen appears. Usually, the server is ready much sooner.</summary>
    const double Delay = 3;

    public static void ShowAfterDelay() => Clock.After(Delay, Show);

    static void Show()
    {
        UiTheme.Load();
        var canvas = new SceneObject("FirstPicture", parent: null, isUi: true);
        canvas.AddComponent<Canvas>();

        var sky = new SceneObject("sky", canvas.Transform, isUi: true);
        sky.Rect.FillParent();
        sky.AddComponent<Box>().Style = UiTheme.FindStyle("backdrop");

        var name = new SceneObject("name", canvas.Transform, isUi: true);
        name.Rect.AnchorMin = name.Rect.AnchorMax = new(0.5f, 1);
        name.Rect.AnchoredPosition = new(0, -118.5f);
        name.Rect.SizeDelta = new(760, 225);
        name.AddComponent<Image>().Sprite = UiTheme.GetPicture("logo");
    }
}
