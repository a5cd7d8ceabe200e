namespace Korvo.ContentBuilder.Tables;

using System.Numerics;
using Korvo.ContentBuilder.Models;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Connects the rows of other tables with their looks, and adds both to the client's tables.</summary>
sealed class AppearanceBuilder(SourceTables tables)
{
    /// <summary>The game asks a dye for the colours of this many layers, although our models only have one.</summary>
    const int DyedLayers = 4;

    readonly LookCatalog _looks = new(tables);
    readonly Dictionary<string, List<Paint>> _dyes = tables
        .GetRowsById("dye-looks")
        .ToDictionary(x => x.Key, x => LookCatalog.ReadPaints(x.Value, "colours"));
    readonly Dictionary<string, string[]> _patterns = tables
        .GetRowsById("pattern-looks")
        .ToDictionary(x => x.Key, x => new[] { x.Value.GetText("left"), x.Value.GetText("right") });

    /// <summary>Adds the visuals of all people and monsters, and the glow of each rarity.</summary>
    public void Build(GameTables game)
    {
        var ends = tables
            .GetRowsById("monster-looks")
            .Values.ToDictionary(row => row.Id, row => row.RequireContent(row.GetText("end"), "objects/effects"));
        foreach (var look in _looks.All.Where(look => look.IsPerson))
        {
            tables.Content.Addresses.Add(LookPictures.GetPortraitName(look.Id));
            var parts = LookPart.CreateParts(look).FindAll(part => part.ParentSlot == null);
            game.AddClientRow(
                "Units",
                "Units",
                new
                {
                    look.Id,
                    Name = tables.Texts.Contains(look.Id + ".name") ? look.Id + ".name" : null,
                    PhotoPreset = "Default",
                    LabyrinthPhotoPreset = "Default",
                    LabyrinthScale = 1f,
                    ModelParts = parts.Select(part => part.Name),
                    AnimatorOverrideName = look.IsWoman ? "Female" : "",
                    SpawnEffects = new[] { "fx_arrival" },
                    DeathEffects = new[] { "fx_fallen", ends.GetValueOrDefault(look.Id) }.OfType<string>(),
                }
            );
            foreach (var part in parts)
                game.AddClientRow(
                    "Units",
                    "UnitsInventory",
                    new
                    {
                        VisualId = part.Name,
                        ModelName = part.Name,
                        ContentReference = part.Name,
                    }
                );
        }

        foreach (var row in tables["rarity-looks"])
        {
            string colour = LookCatalog.ReadPaints(row, "colour").FirstOrDefault().ToString();
            var set = new
            {
                CompatibleTypes = Enum.GetValues<ArtifactType>(),
                RimSize = 1,
                RimBlend = 1,
                RimScale = row.GetFloat("strength"),
                RimPower = row.GetFloat("narrow"),
                RareColorA = colour,
                RareColorB = colour,
                TextureTiling = Vector2.One,
            };
            game.AddClientRow(
                "RaritiesConfig",
                "RarityConfigs",
                new { Rarity = row.GetEnum<Rarity>("rarity"), RaritySetDatas = new[] { set } }
            );
        }
    }

    /// <summary>Returns the look with the id of this row, and reports an error if there is none.</summary>
    public Look GetLook(SourceRow row)
    {
        if (_looks[row.Id] == null)
            row.ReportError($"\"{row.Id}\" is not in content/{LookCatalog.Folder}.");
        return _looks[row.Id] ?? new(row.Id, LookKind.Gear, []);
    }

    /// <summary>Returns the address of the portrait.</summary>
    public string GetPortrait(SourceRow row) => LookPictures.GetPortraitName(GetLook(row).Id);

    /// <summary>
    /// Finds the part of a look in a slot, or its first part if no slot is given. Null if a figure would not show any.
    /// </summary>
    public object FindPart(SourceRow row, Slot? slot = null) =>
        LookPart.CreateParts(GetLook(row)).Find(part => slot == null || part.Slot == slot) is { } found
            ? CreatePart(found)
            : null;

    public IEnumerable<object> CreateSkinParts(SourceRow row) =>
        LookPart
            .CreateParts(GetLook(row))
            .ConvertAll(part => new { PartData = CreatePart(part), ContentReference = part.Name });

    static object CreatePart(LookPart part) =>
        new
        {
            ModelName = part.Name,
            ColorData = part.Look.IsPerson ? [] : new[] { CreateColorLayer(part.Look.Main, part.Look.Second) },
        };

    static object CreateColorLayer(Paint main, Paint second) =>
        new { Color1 = main.ToString(), Color2 = second.ToString() };

    /// <summary>Creates the colours of a dye, which are the same for all types of gear.</summary>
    public object[] CreateColorSets(SourceRow dye)
    {
        if (_dyes.GetValueOrDefault(dye.Id) is not [var main, var second])
        {
            dye.ReportError($"\"{dye.Id}\" needs two colours in dye-looks.txt.");
            return [];
        }

        return
        [
            new
            {
                CompatibleTypes = Enum.GetValues<ArtifactType>(),
                ColorDatas = Enumerable.Repeat(CreateColorLayer(main, second), DyedLayers),
            },
        ];
    }

    /// <param name="half">0 for the left, 1 for the right.</param>
    public object CreatePatternHalf(SourceRow pattern, int half)
    {
        string picture = _patterns.GetValueOrDefault(pattern.Id)?[half];
        if (picture == null)
            pattern.ReportError($"\"{pattern.Id}\" needs a picture for each half in pattern-looks.txt.");

        // "!" inverts the picture.
        string address = picture?.TrimStart('!');
        return new
        {
            Texture = pattern.RequireContent(address, "models/patterns", ".svg"),
            TextureAssetKey = address,
            Tiling = Vector2.One,
            IsInverted = address != picture,
        };
    }

    /// <summary>
    /// Calculates how the game must change the hue, saturation and brightness of <see cref="Paint.Skin1"/>, in which
    /// gear is drawn, to get this skin. This is the inverse of the calculation in <see cref="Engine.MeshTint"/>.
    /// </summary>
    public static object CreateSkinTint(Paint skin)
    {
        Vector3 from = Paint.Skin1.ToVector();
        Vector3 to = skin.ToVector();
        float fromMean = Vector3.Sum(from) / 3;
        float toMean = Vector3.Sum(to) / 3;
        Vector3 fromHue = from - new Vector3(fromMean);
        Vector3 toHue = to - new Vector3(toMean);

        // MeshTint calculates: to = (grey + (from - grey) * saturation) * brightness. Turning the hue changes neither the
        // mean nor the length, so this can be solved for the means.
        float grey = Vector3.Dot(from, new(0.3f, 0.6f, 0.1f));
        float saturationTimesBrightness = toHue.Length() / fromHue.Length();
        float brightness = (toMean - saturationTimesBrightness * (fromMean - grey)) / grey;
        float turn = MathF.Atan2(
            Vector3.Dot(Vector3.Cross(fromHue, toHue), Vector3.Normalize(Vector3.One)),
            Vector3.Dot(fromHue, toHue)
        );
        return new
        {
            Hue = MathF.Round(0.5f + turn / MathF.Tau, 3), // 0.5 does not change the hue
            Saturation = MathF.Round(saturationTimesBrightness / brightness, 3),
            Value = MathF.Round(brightness, 3),
        };
    }
}
