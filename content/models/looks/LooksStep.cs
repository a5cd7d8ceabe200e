/*
 * Draws every look into pictures, models and templates, and writes the settings that tell the game
 * how to find them. Build first reads the catalog, then runs BuildLook for the looks in parallel;
 * their files go through a locked Add, and their database entries come back as results. Once all
 * looks are done, the entries are grouped into ModelPartsSettings. AnimatorLinkSettings comes from
 * the looks, the weapon kinds and the animator names in the clips, and a missing animator stops
 * the build.
 */
namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Builds everything that depends on the look tables: the parts, their database, the animators of weapons and monsters,
/// and the pictures of faces and gear.
/// </summary>
public sealed class LooksStep : IContentStep
{
    const float LowDetail = 0.6f;
    const string AnimatorPrefix = "moves_";
    const string UnarmedAnimator = "figure";
    /// <summary>
    /// Suffixes are joined in this order: the battle version of a female animator ends with
    /// "_female_battle".
    /// </summary>
    const string FemaleSuffix = "_female";
    const string BattleSuffix = "_battle";

    public IReadOnlyList<string> Sources { get; } = [LookCatalog.Folder + "*.txt", "models/clips/*.anim"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var looks = LookCatalog.Read(sources);
        List<(LookPart Part, object Entry)> entries;
        try
        {
            // AsOrdered keeps the table order despite the parallel work, so the fallback of each
            // group is the same in every build. The list is filled here, inside the try, because a
            // lazy query would run and throw only later.
            entries = [.. looks.All.AsParallel().AsOrdered().SelectMany(look => BuildLook(look, Add))];
        }
        catch (AggregateException e) when (e.InnerException is ContentException mistake)
        {
            // PLINQ wraps exceptions from its threads. Unwrapping this one lets callers see the
            // same ContentException as from code that isn't parallel.
            throw mistake;
        }

        // While a part is not downloaded yet, the game shows the first part of its group instead.
        var groups = entries
            .GroupBy(x => $"{x.Part.Slot} {x.Part.AnimatorSuffix}".Trim(), x => x.Entry)
            .Select(x => new { GroupName = x.Key, Prefabs = x.ToArray() });
        // A group is named after slot and animator suffix; without a suffix, Trim removes the
        // space at the end, which leaves just "Armor", for example.
        output.AddFile("config/ModelPartsSettings.json", Json.Write(new { PrefabGroups = groups }));
        output.AddFile("config/AnimatorLinkSettings.json", Json.Write(CreateAnimatorLinks(looks, sources)));

        void Add(string file, byte[] bytes)
        {
            // BuildLook calls this from several threads at once. The settings files need no lock,
            // because they are added after the parallel query has ended.
            lock (output)
                output.AddFile("models/looks/" + file, bytes);
        }
    }

    /// <summary>Writes the files of one look, and returns the database entries of its parts.</summary>
    static List<(LookPart, object)> BuildLook(Look look, Action<string, byte[]> addFile)
    {
        if (look.IsPerson)
        {
            var face = LookPictures.RenderPortrait(look);
            addFile(LookPictures.GetPortraitName(look.Id) + ".png", face);
            // The marker and the portrait share the same bytes, so the face is rendered only once.
            if (LookPictures.GetInvestmentIcon(look.Id) is { } marker)
                addFile(marker + ".png", face);
            var figure = LookPictures.RenderFigure(look);
            addFile(LookPictures.GetFigureName(look.Id) + ".png", figure);
            if (LookPictures.GetDialogueRole(look.Id) is { } part)
                addFile(part + ".png", figure);
        }
        else if (look.Kind == LookKind.Gear)
        {
            addFile(look.Id + ".png", LookPictures.RenderIcon(look));
            AddModel(FigureModels.CreateGear(FigureModels.GetModelName(look.Id), look));
        }

        var parts = LookPart.CreateParts(look);
        return parts.ConvertAll(part =>
        {
            if (part.LowDetailName != null)
                AddPart(part, part.LowDetailName, LowDetail);
            // The database entry uses the kit at full detail, from which it takes the hidden slots
            // and the fabric.
            var kit = AddPart(part, part.Name, 1);
            return (part, CreateDatabaseEntry(part, kit, parts));
        });

        FigureKit AddPart(LookPart part, string address, float detail)
        {
            // Each call draws a new kit, so the coarse version and the full one share no corners
            // or morphs.
            var kit = part.Draw(detail);
            var mesh = new PartModel(address + "_mesh", kit, part.Slot == Slot.Armor ? new() : null, look);
            AddModel(mesh.Model);
            addFile(
                address + ".xml",
                System.Text.Encoding.UTF8.GetBytes(PartTemplate.CreateXml(part, mesh, kit.Fabric))
            );
            return kit;
        }

        void AddModel(Model model) => addFile(model.Name + Model.Extension, ModelsStep.ToBytes(model));
    }

    static object CreateDatabaseEntry(LookPart part, FigureKit kit, List<LookPart> allParts)
    {
        // Secondary parts of gear take their colours from the main part, so that a dye reaches the
        // whole item. People and main parts copy from nowhere.
        var colorSource = part.Look.IsPerson ? Slot.None : part.ParentSlot ?? Slot.None;
        bool hasArmorMorphs = part.Slot is Slot.Armor or Slot.Cloak or Slot.Collar or Slot.Quiver;
        // AdditionalAssets reverses ParentSlot: the head of a hero lists the hair, beard, helmet
        // and plume of the same look. Distinct is needed because several shapes can hide the same
        // slot.
        return new
        {
            AssetKey = part.Name,
            AssetReference = part.Name,
            LodsName = part.LowDetailName == null ? [] : new[] { part.LowDetailName },
            PrefabType = part.Slot.ToString(),
            AdditionalAssets = allParts
                .Where(x => x.ParentSlot == part.Slot)
                .Select(x => new { AssetName = x.Name, AssetReference = x.Name }),
            HideParts = kit
                .Hidden.Distinct()
                .Select(x => new
                {
                    PrefabType = x.Slot.ToString(),
                    VisorMode = x.OnlyWhenClosed ? "ShowOnOpenVisor" : "Default",
                }),
            CopyColorFrom = $"{colorSource}",
            MorphArmorType = $"{kit.Fabric}",
            GetMorphIdFrom = $"{(hasArmorMorphs ? Slot.Armor : Slot.None)}",
        };
    }

    static object CreateAnimatorLinks(LookCatalog looks, IReadOnlyList<SourceFile> sources)
    {
        // Collects the second word of each line like "animator moves_sword". Trim also removes the
        // carriage return that stays after splitting at "\n".
        var animators = sources
            .Where(x => Path.GetExtension(x.Path) == AnimationFile.Extension)
            .SelectMany(x => x.ReadText().Split('\n'))
            .Where(line => line.StartsWith("animator ", StringComparison.Ordinal))
            .Select(line => line.Split(' ')[1].Trim())
            .ToHashSet();

        // Each weapon is linked under two names, alone and after the unarmed name, both with the
        // same animator.
        object[] CreateWeaponLinks(string moves) =>
            [
                CreateLink(moves, AnimatorPrefix + moves),
                CreateLink($"{PartTemplate.Unarmed}_{moves}", AnimatorPrefix + moves),
            ];
        // Many looks share an animator or have none, so nulls and duplicates are dropped before
        // the monster links are made.
        return new
        {
            WeaponLinks = ShapeKind
                .AnimatorSuffixes.SelectMany(CreateWeaponLinks)
                .Prepend(CreateLink(PartTemplate.Unarmed, UnarmedAnimator)),
            MobLinks = looks
                .All.Select(look => look.AnimatorSuffix)
                .OfType<string>()
                .Distinct()
                .Select(x => new { MobName = x, DefaultAnimators = CreateViews(AnimatorPrefix + x) }),
        };

        object CreateLink(string name, string animator) =>
            new
            {
                WeaponsName = name,
                DefaultAnimators = CreateViews(animator),
                AnimatorOverrides = animators.Contains(animator + FemaleSuffix)
                    ? new[] { CreateViews(animator + FemaleSuffix, "Female") }
                    : [],
            };

        object CreateViews(string animator, string name = "")
        {
            // Only the base animator is required. The battle view falls back to it, and CreateLink
            // asks for a female version only if the clips contain one.
            if (!animators.Contains(animator))
                throw new ContentException($"content/models/clips has no animator \"{animator}\".");
            return new
            {
                Name = name,
                BattleAnimator = animators.Contains(animator + BattleSuffix) ? animator + BattleSuffix : animator,
                CityAnimator = animator,
                CityWalkingAnimator = animator,
                AvatarAnimator = animator,
                ProfileAnimator = animator,
                LabyrinthAnimator = animator,
                LabyrinthMonsterAnimator = animator,
            };
        }
    }
}
