/*
 * Runs as the first stage, right after the studio has checked that the model still exists, so it
 * uses the model without a check of its own.
 */
namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Moves the model to the layer that the studio's camera renders.</summary>
public sealed class PhotoSourceMaker
{
    readonly int _photoLayer = LayerNames.GetLayer(LayersConst.PHOTO_LAYER);
    readonly int _nonPhotoLayer = LayerNames.GetLayer(LayersConst.NON_PHOTO_LAYER);

    public void MakePhotoSource(PhotoRequest request, Action onSourceMade)
    {
        // Parts on the non-photo layer keep it, which leaves them out of the portrait.
        foreach (var part in request.Visual.GetComponentsInChildren<Transform>())
            if (part.Object.Layer != _nonPhotoLayer)
                part.Object.Layer = _photoLayer;
        onSourceMade();
    }
}
