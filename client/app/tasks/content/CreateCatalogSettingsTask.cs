namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Reads the settings of the content catalogue that belongs to the program.</summary>
public sealed class CreateCatalogSettingsTask(GameMessenger gameMessenger, ResourceCatalogSettings catalogSettings)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (ReadSettings() is { } catalog)
            catalogSettings.Update(catalog.Hash, catalog.Name, catalog.FileSize);
        TaskComplete();
    }

    /// <summary>Reads the settings of the catalogue. Returns null if the program has none.</summary>
    internal static (string Hash, string Name, string RemotePath, string FileSize)? ReadSettings()
    {
        if (ContentSystem.LoadBuiltIn<TextAsset>(CatalogConst.CATALOG_SETTINGS_PATH) is not { } settings)
            return null;
        string[] fields = settings.Text.Trim().Split(';');
        return (fields[0], fields[1], fields[2], fields[3]);
    }
}
