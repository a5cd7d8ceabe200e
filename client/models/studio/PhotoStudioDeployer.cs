namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Moves the studio away from all other objects, and publishes it for code that needs portraits.</summary>
public sealed class PhotoStudioDeployer
{
    public PhotoStudioDeployer(
        Transform studioRoot,
        PhotoStudioFacade facade,
        SpecialReactiveProperty<PhotoStudioFacade> holder
    )
    {
        studioRoot.Position = new(1000);
        studioRoot.Object.SetLayerRecursively(LayerNames.GetLayer(LayersConst.PHOTO_LAYER));
        holder.Value = facade;
    }
}
