namespace Korvo.DevTools;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Shows a picture straight from the content, past all that the game does with pictures.</summary>
public sealed class LoadImageFromBundle : Component
{
    [Authored("image")]
    public Image image;

    [Authored("from")]
    public ContentReference spriteReference;

    public void Load() =>
        ResourceManager.Instance.Load<Sprite>(spriteReference).AddTo(Object).OnLoadComplete += task =>
            SpriteLoaded(task.Handle.Result);

    public void SpriteLoaded(Sprite picture) => image.Sprite = picture;
}
