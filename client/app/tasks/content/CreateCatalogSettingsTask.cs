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
        if (ReadSettings() is { } fields)
            catalogSettings.Update(defaultHash: fields[0], catalogName: fields[1], fileSize: fields[3]);
        TaskComplete();
    }

    /// <summary>The hash, name, remote path and size of the catalogue; null if the program has none.</summary>
    internal static string[] ReadSettings() =>
        ContentSystem.LoadBuiltIn<TextAsset>(CatalogConst.CATALOG_SETTINGS_PATH)?.Text.Trim().Split(';');
}
