namespace Korvo.DevTools;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Loads an image directly from the content, without the game's own image cache.</summary>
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
