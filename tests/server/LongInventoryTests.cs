/*
 * Checks that an inventory reads back as the same JSON however it is divided into rows. One test
 * makes random changes, some of them in refused turns, and compares with the last accepted state.
 * The other starts from an inventory in a single row and looks at which rows a change writes. Both
 * evict the documents from memory or restart the server, because otherwise the next turn could
 * answer without reading the rows.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>The inventory is stored in as many rows as it needs, and must always be read back unchanged.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LongInventoryTests() : ServerFixture(BuiltContent.Game)
{
    /// <summary>The inventory as the player's next turn would see it.</summary>
    string InventoryJson => RunTurn(Ada, turn => Json.Write(turn.Account.Inventory));

    [Theory, InlineData(1), InlineData(2)]
    public void Inventory_changes_survive_a_reload_and_refused_ones_are_rolled_back(int seed)
    {
        // A fixed seed repeats the same changes, so a failure can be reproduced.
        var random = new Random(seed);
        // The state after the last accepted turn. A refused turn must lead back to exactly this.
        string kept = InventoryJson;
        int mostRows = 0;
        for (int i = 0; i < 80; i++)
        {
            string now = null;
            // About one turn in four is refused. Its value for craftFavorite has 5 << 20 =
            // 5,242,880 characters.
            bool isRefused = random.Next(4) == 0;
            string error = GetTurnError(
                Ada,
                turn =>
                {
                    for (int changes = random.Next(1, 4); changes > 0; changes--)
                        ChangeRandomly(turn, random);
                    now = Json.Write(turn.Account.Inventory);
                    // Makes the turn fail late: this value is too long, and is saved after the inventory.
                    if (isRefused)
                        turn.Account.Profile.craftFavorite = [new('a', 5 << 20)];
                }
            );
            Assert.Equal(isRefused ? Refusal.TooMuch : "ok", error);
            if (!isRefused)
                kept = now;
            // Evicts in about one round of three, so that changes are made both to a list still in
            // memory and to one just loaded.
            if (random.Next(3) == 0)
                ReadAnew();
            Assert.Equal(kept, InventoryJson);
            mostRows = Math.Max(mostRows, GetRowIds(Ada).Count);
        }
        // Makes sure that the inventory did grow over several rows. With one row, the test would
        // prove little.
        Assert.True(mostRows > 5);
        RestartServer();
        Assert.Equal(kept, InventoryJson);
    }

    static void ChangeRandomly(Turn turn, Random random)
    {
        var all = turn.Account.Inventory;
        // For an empty list, Next(0) returns 0, so the cases below must cope with a place that
        // does not exist. The ranges are cut at the end of the list: with 100 items, place 95 and
        // a length of 300, five items are removed.
        int place = random.Next(all.Count);
        switch (random.Next(6))
        {
            case 0:
                turn.GrantBeyondLimits(ItemType.ITEM.Of(turn.Config.ItemArtifacts[0].ID, random.Next(1, 400)));
                break;
            case 1:
                all.RemoveRange(place, Math.Min(random.Next(400), all.Count - place));
                break;
            case 2:
                all.Reverse(place, Math.Min(random.Next(5), all.Count - place));
                break;
            // When the condition fails, the default case runs instead. The list is thus cleared in
            // about one change of 30 (1/6 times 1/5), which leaves it time to grow.
            case 3 when random.Next(5) == 0:
                all.Clear();
                break;
            default:
                if (all.Count > 0)
                    all[place].Count++;
                break;
        }
    }

    [Fact]
    public void An_inventory_saved_in_a_single_row_is_split_at_the_first_change()
    {
        LoadSavedGame("late");
        RunTurn(
            Ada,
            turn =>
            {
                turn.GrantBeyondLimits(ItemType.ITEM.Of(turn.Config.ItemArtifacts[0].ID, 3000));
            }
        );
        string owned = InventoryJson;
        string others = RunTurn(Bob, turn => Json.Write(turn.Account.Inventory));
        // Rebuilds the single-row form by hand. The dot in the pattern spares the row named
        // 'Inventory', which the update below then fills with the whole list.
        Server.Store.Execute("DELETE FROM documents WHERE account = ?1 AND name LIKE 'Inventory.%'", Ada.Player.ID);
        Server.Store.Execute(
            "UPDATE documents SET body = ?2 WHERE account = ?1 AND name = 'Inventory'",
            Ada.Player.ID,
            owned
        );
        Server.Store.Commit();
        // The server still has the inventory in memory. Without this, it would not notice the row
        // written behind its back.
        ReadAnew();
        Assert.Equal(owned, InventoryJson);
        Assert.Single(GetRowIds(Ada));

        // The places 2000 and 1000 must exist, which is why so many items were granted above.
        Lock(2000);
        string changed = InventoryJson;
        Assert.NotEqual(owned, changed);
        var rows = GetRowIds(Ada);
        Assert.True(rows.Count > 10);
        ReadAnew();
        Assert.Equal(changed, InventoryJson);

        Lock(1000);
        // A written row gets a new number, so exactly one new number means that locking one item
        // rewrote one row and left the others alone.
        Assert.Single(GetRowIds(Ada).Except(rows));
        Assert.Equal(others, RunTurn(Bob, turn => Json.Write(turn.Account.Inventory)));

        void Lock(int place) =>
            RunTurn(
                Ada,
                turn =>
                {
                    turn.Account.Inventory[place].Locked = true;
                }
            );
    }

    /// <summary>
    /// Reads nothing itself. It drops the documents from memory, and the next turn loads them from
    /// the database.
    /// </summary>
    void ReadAnew() => Server.Game.Documents.Evict(_ => true);

    /// <summary>The numbers of the rows with the inventory. A row that is written again gets a new number.</summary>
    List<long> GetRowIds(TestClient player) =>
        Server.Store.Query(
            "SELECT rowid FROM documents WHERE account = ?1 AND name LIKE 'Inventory%'",
            row => row.GetInt64(0),
            player.Player.ID
        );
}
