namespace Korvo.Tests;

using Korvo.Engine;

/// <summary>Looks at the interface only when asked to, since drawing takes longer than all the rest.</summary>
sealed class Eye : IRenderer
{
    const int Width = 1280, Height = 720;

    UiPicture _picture;

    void IRenderer.Draw()
    {
        if (_picture == null) Graphic.TakeChanges(null);
        else _picture.Draw();
    }

    /// <summary>Saves a picture of the next frame for people to look at, in artifacts/pictures.</summary>
    public void See(string name, Action turnFrame)
    {
        using var picture = _picture = new UiPicture(Width, Height);
        turnFrame();
        picture.Save(Path.Combine(ContentBuilder.Program.FindSources(), $"../artifacts/pictures/{name}.png"), Color.Parse("6F8F5A"));
        _picture = null;
    }
}
