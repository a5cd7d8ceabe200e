namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Moves the model to the layer that the studio's camera renders.</summary>
public sealed class PhotoSourceMaker
{
    readonly int _photoLayer = Names.Layer(LayersConst.PHOTO_LAYER);
    readonly int _nonPhotoLayer = Names.Layer(LayersConst.NON_PHOTO_LAYER);

    public void MakePhotoSource(PhotoRequest request, Action onSourceMade)
    {
        foreach (var part in request.Visual.GetDown<Transform>())
            if (part.Object.Layer != _nonPhotoLayer)
                part.Object.Layer = _photoLayer;
        onSourceMade();
    }
}
