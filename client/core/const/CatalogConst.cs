namespace Korvo.Const;

/// <summary>Names around the catalogue of the content packs.</summary>
public static class CatalogConst
{
    /// <summary>Stands for the address of the content server in catalogue paths and pack locations.</summary>
    public const string NEED_REPLACE_CODE_PHRASE = "%need_replace%";

    /// <summary>The folder for the catalogue and its hash, below the data folder.</summary>
    public const string CATALOG_DOWNLOAD_FOLDER_NAME = "downloaded_catalog";

    /// <summary>The content provider's own catalogue cache, below the data folder.</summary>
    public const string ENGINE_CATALOG_DOWNLOAD_FOLDER_NAME = Engine.PackProvider.CatalogFolder;
    public const string CATALOG_SETTINGS_FOLDER_PATH = "PackCatalog";
    public static readonly string CATALOG_SETTINGS_PATH = Path.Combine(CATALOG_SETTINGS_FOLDER_PATH, "catalog");
}
