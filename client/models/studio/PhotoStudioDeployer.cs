namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Moves the studio far from everything else, and opens it.</summary>
public sealed class PhotoStudioDeployer
{
    public PhotoStudioDeployer(
        Transform studioRoot,
        PhotoStudioFacade facade,
        SpecialReactiveProperty<PhotoStudioFacade> holder
    )
    {
        studioRoot.Position = new(1000);
        studioRoot.Object.SetLayerRecursively(Names.Layer(LayersConst.PHOTO_LAYER));
        holder.Value = facade;
    }
}
