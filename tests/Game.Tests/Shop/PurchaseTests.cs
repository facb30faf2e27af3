using System.Diagnostics;
using Fernwick;

namespace Game.Tests;

/// <summary>A paid pack is handed over once, whenever the game ends.</summary>
public sealed class PurchaseTests
{
    const int Pack = 75;

    static string Key => RecordKeeper.MakeKey(RulePlayer.UserID);

    /// <summary>Starts the game again, and returns the number of packs. The player's coins must match this number.</summary>
    static int CountPacks(KeyValueStore store)
    {
        using var player = new RulePlayer(store, 1);
        Buyer.ComeIn(player);
        Assert.Empty(RecordKeeper.I.NotesOn(Global.Notes!.ID).receipts);
        var record = RecordKeeper.I.LoadRecord(Key)!;
        var purchases = record.purchasedShopItemDataList ?? [];
        Assert.Equal(purchases.Count, purchases.Select(static purchase => purchase.transactionID).Distinct().Count());
        Assert.Equal(ConstDataManager.I.Data.initCoinCount + Pack * purchases.Count, record.GetCoin());
        return purchases.Count;
    }

    [Fact]
    public void In_whichever_frame_the_game_dies_a_paid_pack_arrives_once()
    {
        var left = new List<KeyValueStore>();
        using (var store = new KeyValueStore())
        {
            using var player = new RulePlayer(store, 1);
            Buyer.ComeIn(player);
            left.Add(Copy(store));
            Buyer.Buy(player, () => left.Add(Copy(store)), () => left.Add(Copy(store)));
        }
        Assert.True(left.Count > 4);
        Assert.Equal(0, CountPacks(left[0]));
        foreach (var store in left.Skip(1))
        {
            Assert.Equal(1, CountPacks(store));
            Assert.Equal(1, CountPacks(store));
        }
        left.ForEach(static store => store.Dispose());
    }

    /// <summary>The store forgets a purchase that was confirmed.</summary>
    [Fact]
    public void A_paid_pack_that_is_only_in_memory_is_not_confirmed()
    {
        var folder = Directory.CreateTempSubdirectory("full").FullName;
        var obstacle = Directory.CreateDirectory(Path.Combine(folder, "store.db-wal"));
        using (var store = new KeyValueStore(folder))
        {
            using var player = new RulePlayer(store, 1);
            player.ComeIn();
            Global.UpdatePlayer(RecordKeeper.I.LoadRecord(Key)!);
            var paper = new PaperStore();
            IAPManager.I.InitializeIAP(paper);
            Buyer.Buy(player);
            Assert.Equal((ConstDataManager.I.Data.initCoinCount + Pack, 0), (RecordKeeper.I.LoadRecord(Key)!.GetCoin(), paper.Confirmed));
            obstacle.Delete();
            store.TryAgain();
            Buyer.Buy(player);
            Assert.Equal((ConstDataManager.I.Data.initCoinCount + 2 * Pack, 1), (RecordKeeper.I.LoadRecord(Key)!.GetCoin(), paper.Confirmed));

            // A purchase that the store delivers again is only confirmed, and nobody is thanked twice.
            Global.UpdatePlayer(RecordKeeper.I.LoadRecord(Key)!);
            Assert.True(paper.Deliver(Buyer.ProductID, 1));
            Assert.Null(IAPManager.I.TakeNotShown());
        }
        Patience.Delete(folder);
    }

    [Theory]
    [InlineData("12.3456", "12.34")]
    [InlineData("12.3", "12.3")]
    [InlineData("12.", "12")]
    [InlineData("12", "12")]
    public void A_price_keeps_two_digits_after_the_point(string price, string shown) => Assert.Equal(shown, Prices.ParsePriceString(price, 2));

    sealed class PaperStore : IStore
    {
        IStoreListener? _listener;
        int _sold;

        public int Confirmed { get; private set; }
        public string NoteID => "";
        public bool IsOutside => false;
        public bool IsInReach => true;

        public void Open(List<InAppPurchaseData> products, IStoreListener listener) => (_listener = listener).OnInitialized();
        public StoreProduct? Find(string productID) => new(productID, "USD", 1);
        public void Buy(string productID) => Deliver(productID, ++_sold);
        public bool Deliver(string productID, int number) => _listener!.ProcessPurchase(new() { productID = productID, transactionID = $"{number}" });
        public void Confirm(string transactionID) => Confirmed++;
    }

    static KeyValueStore Copy(KeyValueStore store)
    {
        var copy = new KeyValueStore();
        foreach (var key in store.FindKeys("")) if (store.GetText(key) is not "" and var text) copy.Set(key, text);
        return copy;
    }

    [Fact]
    public void A_game_killed_during_purchases_loses_nothing_and_pays_nothing_twice() => Parallel.For(0, 4, static worker =>
    {
        var folder = Directory.CreateTempSubdirectory("killed").FullName;
        var (random, packs) = (new Random(worker), 0);
        for (var i = 0; i < Malice.Times(5); i++)
        {
            var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "ProtocolPlayer.dll"), folder, "1", "buy"]);
            (start.RedirectStandardOutput, start.RedirectStandardError) = (true, true);
            using var game = Process.Start(start)!;
            game.ErrorDataReceived += static (_, _) => { };
            game.BeginErrorReadLine();
            var paid = 0;
            for (var wanted = random.Next(1, 200); paid < wanted && Read(); ) { }
            game.Kill();
            while (Read()) { }
            game.WaitForExit();

            // The last pack may have been paid before the game could report it.
            using var store = new KeyValueStore(folder);
            var count = CountPacks(store);
            Assert.InRange(count - packs, Math.Max(paid, 1), paid + 1);
            packs = count;

            bool Read()
            {
                if (game.StandardOutput.ReadLine() is not { } line) return false;
                if (line == "paid") paid++;
                return true;
            }
        }
        Patience.Delete(folder);
    });
}
