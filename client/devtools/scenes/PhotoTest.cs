namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.UnitAvatarMaking;

/// <summary>Forgets the portraits that have been taken, so that the next to be shown are taken anew.</summary>
public sealed class PhotoTest : Component
{
    [Authored("clear")]
    public Button ClearCacheButton;

    [Optional, Unused]
    public Button RequestPhotoButton;
    PhotoStudioFacade _photoStudio;

    [Inject]
    void Construct(PhotoStudioFacade photoStudio) => _photoStudio = photoStudio;

    protected override void Started() => ClearCacheButton.Clicked += _photoStudio.ClearCache;
}
