namespace Korvo.Desktop;

using Korvo.Engine;

/// <summary>
/// The evening sky and the game's name, as the first screens have them. Whoever has to wait for the server sees them, and
/// can close the window.
/// </summary>
static class FirstPicture
{
    /// <summary>In seconds. Usually the server is there much sooner, and the game shows itself.</summary>
    const double Delay = 3;

    public static void ShowSoon() => Clock.After(Delay, Show);

    static void Show()
    {
        Skin.Load();
        var canvas = new SceneObject("FirstPicture", null, true);
        canvas.Add<Canvas>();
        var sky = new SceneObject("sky", canvas.Transform, true);
        sky.Rect.Stretch();
        sky.Add<Box>().Style = Skin.Style("backdrop");
        var name = new SceneObject("name", canvas.Transform, true);
        name.Rect.AnchorMin = name.Rect.AnchorMax = new(0.5f, 1);
        name.Rect.AnchoredPosition = new(0, -118.5f);
        name.Rect.SizeDelta = new(760, 225);
        name.Add<Image>().Sprite = Skin.Picture("logo");
    }
}
