namespace Korvo.Bench;

using System.Diagnostics;
using System.Text;
using System.Text.Json;
using Korvo.ContentBuilder.Tables;
using Korvo.Protocol;

/// <summary>Reading the whole server configuration, beside merely walking over the same bytes, and taking it over on the main thread.</summary>
static class ConfigDocument
{
    public static void Run()
    {
        var config = TablesStep.Read(ContentBuilder.Program.FindSources()).Game.Config;
        Compare("the game's tables", config);

        // As large as the game may become: ten times the items and recipes.
        var (items, recipes) = (Json.Write(config.ItemArtifacts), Json.Write(config.CraftRecipes));
        for (var i = 1; i < 10; i++)
        {
            config.ItemArtifacts.AddRange(Json.Read<List<Game.DTO.ItemArtifactDTO>>(items.Replace("\"ID\":\"", $"\"ID\":\"{i}")));
            config.CraftRecipes.AddRange(Json.Read<List<Game.DTO.CraftRecipeDto>>(recipes.Replace("\"Id\":\"make", $"\"Id\":\"{i}make").Replace("\"TemplateId\":\"", $"\"TemplateId\":\"{i}")));
        }
        Compare("ten times the items and recipes", config);
    }

    static void Compare(string name, DynamicConfig config)
    {
        var text = Json.Write(config);
        var bytes = Encoding.UTF8.GetBytes(text);
        Console.WriteLine($"  {name}: {config.ItemArtifacts.Count} items, {config.CraftRecipes.Count} recipes, {bytes.Length / 1024} KB of JSON");
        Measure.SideBySide(40,
            ("walk over the bytes", () => Walk(bytes)),
            ("read and complete the document (worker)", () => Json.Read<DynamicConfig>(text)));
        Console.WriteLine($"  {"take it over (main thread), longest of 100",-44} {LongestTakeOver(text),9:0.000} ms");
    }

    static void Walk(byte[] bytes)
    {
        var reader = new Utf8JsonReader(bytes);
        while (reader.Read()) { }
    }

    static double LongestTakeOver(string text)
    {
        var live = new DynamicConfig();
        live.Initialize();
        live.UpdateConfig(Json.Read<DynamicConfig>(text));
        double longest = 0;
        for (var i = 0; i < 100; i++)
        {
            // Read on another thread, as the game does, so that its collections fall into the measured time too.
            var fresh = Task.Run(() => Json.Read<DynamicConfig>(text)).Result;
            var start = Stopwatch.GetTimestamp();
            live.UpdateConfig(fresh);
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return longest;
    }
}
