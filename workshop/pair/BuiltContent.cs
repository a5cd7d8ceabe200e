namespace Korvo.Workshop;

using System.Text;
using Korvo.Const;
using Korvo.ContentBuilder;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>The game's real content. It is built when a test first needs it, and kept for the next run.</summary>
public static class BuiltContent
{
    static readonly Lazy<string> BuiltFolder = new(() =>
    {
        string sources = ContentBuilder.Program.FindContentFolder();
        string output = Path.GetFullPath("../artifacts/content", sources);
        new ContentPipeline(sources, output).Build();
        return output;
    });

    static readonly Lazy<GameContent> LoadedContent = new(() => GameContent.Load(Path.Combine(Folder, "server")));

    static readonly Lazy<ClientConfigs> LoadedClientConfigs = new(() => ReadAsset<ClientConfigs>("ClientConfigs"));
    static readonly Lazy<ModelSettings> LoadedModelParts = new(() =>
    {
        var settings = ReadAsset<ModelSettings>("ModelPartsSettings");
        settings.InitDatabase();
        return settings;
    });

    static readonly Lazy<string[]> UnpackedPacks = new(() =>
    {
        string[] packs =
        [
            .. Catalog.GetPacks([ResourceConst.CONFIG_LABEL, .. ContentUpdateHelper.Stages[0]]).Select(UnpackOnce),
        ];
        foreach (string old in Directory.GetFiles(Path.GetDirectoryName(packs[0]), "*.bundle").Except(packs))
            File.Delete(old);
        return packs;
    });

    /// <summary>The folder that the content builder has written, in the form that the program uses.</summary>
    public static string Folder => BuiltFolder.Value;
    public static GameContent Game => LoadedContent.Value;

    /// <summary>The addresses of all assets that the client can load.</summary>
    public static IReadOnlySet<string> Addresses => Catalog.Locations.Select(l => l.Address).ToHashSet();

    /// <summary>The folder with the content that ships with the program.</summary>
    public static string ProgramFolder => Path.Combine(Folder, "program");

    /// <summary>The client's own tables, which describe how items, buildings and so on look.</summary>
    public static ClientConfigs ClientConfigs => LoadedClientConfigs.Value;

    /// <summary>The database of the parts that figures are made of.</summary>
    public static ModelSettings ModelParts => LoadedModelParts.Value;

    static ContentCatalog Catalog =>
        ContentCatalog.Deserialize(File.ReadAllBytes(Path.Combine(Folder, "server", "catalog.json")));

    /// <summary>
    /// Adds the packs and texts that the first start would download. They are links to shared files, so a test that
    /// changes one must delete the link first.
    /// </summary>
    public static void InstallTo(string dataFolder)
    {
        Link(UnpackedPacks.Value, Path.Combine(dataFolder, "bundles"));
        Link(Directory.GetFiles(Path.Combine(Folder, "server", "loc")), Path.Combine(dataFolder, "locale"));

        static void Link(string[] files, string folder)
        {
            Directory.CreateDirectory(folder);
            foreach (string file in files)
            {
                string place = Path.Combine(folder, Path.GetFileName(file));
                if (OperatingSystem.IsWindows())
                    File.Copy(file, place); // On Windows, only administrators can create links.
                else
                    File.CreateSymbolicLink(place, file);
            }
        }
    }

    /// <summary>Unpacks a pack once for all processes that use the same content.</summary>
    static string UnpackOnce(ContentPack pack)
    {
        string unpacked = Path.Combine(Folder, "unpacked", pack.FileName);
        if (File.Exists(unpacked))
            return unpacked;

        Directory.CreateDirectory(Path.GetDirectoryName(unpacked));
        string temporary = $"{unpacked}.{Environment.ProcessId}";
        PackFile.CopyUncompressed(Path.Combine(Folder, "server", pack.FileName), temporary);
        File.Move(temporary, unpacked, overwrite: true);
        return unpacked;
    }

    static T ReadAsset<T>(string address) => Json.Read<T>(Encoding.UTF8.GetString(ReadAssetBytes(address)));

    /// <summary>Reads an asset from the pack that clients download.</summary>
    public static byte[] ReadAssetBytes(string address)
    {
        var location = Catalog.FindLocation(address);
        using var pack = new PackFile(Path.Combine(Folder, "server", location.Pack.FileName));
        return pack.ReadFile(location.FileName);
    }

    /// <summary>Creates the game's content with some changes in its tables.</summary>
    /// <param name="changeRules">Changes the tables that only the server knows.</param>
    /// <param name="startItems">The amounts that a new player has, such as "soft:500 wood:60".</param>
    public static GameContent CreateVariant(
        Action<DynamicConfig> changeConfig = null,
        Action<ServerTables> changeRules = null,
        string startItems = ""
    )
    {
        var config = Json.Read<DynamicConfig>(Game.ConfigurationJson);
        changeConfig?.Invoke(config);
        var tables = Json.Copy(Game.Tables);
        changeRules?.Invoke(tables);

        var start = Game.CreateNewPlayer();
        foreach (string startItem in startItems.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = startItem.Split(':');
            start.Player.Inventory.Find(item => item.TemplateId == parts[0]).Count = long.Parse(parts[1]);
        }
        return new(Json.Write(config), Json.Write(start), Json.Write(tables), Path.Combine(Folder, "server"));
    }
}
