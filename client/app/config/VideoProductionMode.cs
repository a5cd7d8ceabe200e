namespace Korvo.Settings;

/// <summary>The mode for recording videos, in which keys can hide the UI and move the camera.</summary>
public sealed class VideoProductionMode
{
    public bool IsVideoProdMode { get; private set; }

    public void SetVideoProdMode(bool isVideoProd) => IsVideoProdMode = isVideoProd;
}
