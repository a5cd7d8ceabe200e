namespace Korvo.Settings;

/// <summary>While it is on, the game can be filmed: screens hide the interface and offer a free camera.</summary>
public sealed class VideoProductionMode
{
    public bool IsVideoProdMode { get; private set; }

    public void SetVideoProdMode(bool isVideoProd) => IsVideoProdMode = isVideoProd;
}
