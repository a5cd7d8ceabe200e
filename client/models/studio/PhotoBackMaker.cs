namespace Korvo.UnitAvatarMaking;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Shows the background for a rarity behind the model. If it cannot be loaded, there is none.</summary>
public sealed class PhotoBackMaker(SpriteRenderer backPicture, Camera camera) : IDisposable
{
    readonly Dictionary<string, ResourceTask<Sprite>> _backgrounds = [];

    /// <param name="setLightsComplete">Despite its name, called when the background is in place.</param>
    public void SetBack(PhotoRequest request, Action setLightsComplete)
    {
        if (string.IsNullOrEmpty(request.Background))
        {
            Show(picture: null);
            setLightsComplete();
            return;
        }

        var earlierLoad = _backgrounds.GetValueOrDefault(request.Background);
        if (earlierLoad?.Handle.Result is { } picture)
        {
            Show(picture);
            Clock.NextFrame(setLightsComplete);
            return;
        }

        earlierLoad?.Release(); // It has no picture, so another load is needed.
        var load = ResourceManager.Instance.Load<Sprite>(request.Background);
        _backgrounds[request.Background] = load;
        load.OnLoadComplete += task =>
        {
            if (!request.Canceled)
                Show(task.Handle.Result);
            setLightsComplete();
        };
    }

    /// <summary>Shows the image, and scales it to the height that the camera sees at its distance.</summary>
    void Show(Sprite picture)
    {
        backPicture.Enabled = picture != null;
        backPicture.Sprite = picture;
        if (picture == null)
            return;
        float seen = 2 * backPicture.Transform.LocalPosition.Z * MathF.Tan(float.DegreesToRadians(camera.Fov) / 2);
        float scale = seen / (picture.Size.Y / SpriteRenderer.PixelsPerMetre);
        backPicture.Transform.LocalScale = new(scale, scale, 1);
    }

    public void Dispose()
    {
        foreach (var task in _backgrounds.Values)
            task.Release();
        _backgrounds.Clear();
    }
}
