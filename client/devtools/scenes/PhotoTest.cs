namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.UnitAvatarMaking;

/// <summary>Clears the cache of the portraits, so that they are rendered again.</summary>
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
