namespace Korvo.UnitAvatarMaking;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using KorvoUnitAvatarMaking;

/// <summary>Renders the portrait and stores it. All portraits use the same camera and render target.</summary>
public sealed class Photographer : IDisposable
{
    /// <summary>Far from the studio. The model may still exist when the next portrait is rendered.</summary>
    static readonly Vector3 HiddenPosition = new(0, 500, 0);

    /// <summary>No fog and no light. Only the lights of the studio are added.</summary>
    static readonly Lighting Dark = ModelView.StudioLighting with
    {
        Sun = default,
        Sky = default,
        Ground = default,
        Rim = default,
    };

    readonly Camera _camera;
    readonly Transform _photoPlace;
    readonly List<PhotoLight> _lights;

    public Photographer(Camera camera, Transform photoPlace, List<PhotoLight> lights, AvatarSettings settings)
    {
        _camera = camera;
        _photoPlace = photoPlace;
        _lights = lights;
        camera.Enabled = false;
        camera.CullingMask = LayerNames.GetMask(LayersConst.PHOTO_LAYER);
        camera.TargetTexture = new((int)settings.AvatarSize.X, (int)settings.AvatarSize.Y);
    }

    public void PhotoOnSprite(PhotoRequest request, Action onPhotographed)
    {
        var model = request.Visual.Transform;
        model.SetParent(_photoPlace, keepWorld: false);
        model.LocalPosition = Vector3.Zero;
        _camera.Lighting = _lights
            .Where(light => light.Enabled)
            .Aggregate(Dark, (lighting, light) => light.AddTo(lighting));
        _camera.Render();
        var picture = _camera.TargetTexture.ToSprite(AvatarFiles.SpriteName);
        request.PhotoResult.TextureObject = picture;
        model.Position = HiddenPosition;
        AvatarFiles.WritePortrait(request.PNGFileName, request.Uid, picture, onPhotographed);
    }

    public void Dispose() => _camera.TargetTexture.Dispose();
}
