/// <summary>A player who buys coins for money, without screens.</summary>
public static class Buyer
{
    public const string ProductID = "fernwick.coins_1";

    /// <summary>Opens the shop as the start of the game does, and takes what a former visit has left open.</summary>
    public static void ComeIn(RulePlayer player)
    {
        player.ComeIn();
        Global.UpdatePlayer(RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(RulePlayer.UserID))!);
        IAPManager.I.InitializeIAP(new PracticeStore(static (_, answer) => answer(PracticeStore.Answer.Buy)));
        while (TakePurchase(player)) { }
    }

    /// <summary>Buys coins, and returns when the player has them.</summary>
    public static void Buy(RulePlayer player, Action? onPaid = null, Action? onFrame = null)
    {
        IAPManager.I.Purchase(ProductID, () => onPaid?.Invoke());
        onFrame?.Invoke();
        TakePurchase(player, onFrame);
    }

    static bool TakePurchase(RulePlayer player, Action? onFrame = null)
    {
        if (IAPManager.I.TakeNotShown() is not { } purchase) return false;
        var taking = MainThreadHelper.I.RunRoutine(IAPManager.I.DoFinalProcess(purchase, static _ => { },
            static () => throw new InvalidOperationException("What was paid is not handed over.")));
        while (taking.IsRunning)
        {
            player.World.Step(1 / 60f);
            onFrame?.Invoke();
        }
        return true;
    }
}
