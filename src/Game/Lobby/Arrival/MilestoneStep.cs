namespace Fernwick;

/// Some levels bring something extra. For who comes to stay, it lies in one box with all else that is handed over.
public sealed class MilestoneStep : ALobbyStep
{
    /// What is called bigger is worth at least so many times as much.
    const decimal Bigger = 1.5m;

    float _delayAfterMilestone = 0.3f;

    /// Whoever has been promised the fair sees it first.
    float _secondsOfFirstSight = 1.5f;

    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || !LevelStarts.HasMilestoneReward(player)) yield break;
        // Energy comes right before the island that it is for.
        var isIslandNew = player.Level <= DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge);
        if (isIslandNew)
        {
            PageManager.I.LiftCurtain();
            yield return Wait.Seconds(_secondsOfFirstSight);
        }
        else if (Arrival is { ExpectsPrizes: true, GoesOn: false })
        {
            HandOver(() => Wait.For(Claim(isIslandNew)));
            yield break;
        }
        yield return Wait.For(Claim(isIslandNew));
        yield return Wait.Seconds(_delayAfterMilestone);
    }

    IEnumerator<Wait> Claim(bool isIslandNew)
    {
        Wait shown = default;
        yield return ProtocolManager.I.Ask<Protocol_GetLevelMilestoneReward.ResponseParam>(ProtocolID.GetLevelMilestoneReward,
            new Protocol_GetLevelMilestoneReward.RequestParam(), response =>
        {
            Log.Info("Protocol", "Success to save the level milestone to server.");
            var reward = DataManager.I.GetRewardData(response.rewardID)!;
            shown = UIReward.Show(StringDataManager.I.GetString("milestone_reward.desc", Global.Player!.Level - 1), reward, new()
            {
                Box = RewardBoxType.MilestoneReward,
                Words = isIslandNew && reward.energy > 0
                    ? StringDataManager.I.GetString("reward.energy_first", StringDataManager.I.GetString("merge_board.build"))
                    : TellOfNext(Global.Player.Level - 1, reward),
                IsClaimed = Arrival.GoesOn,
            });
        });
        yield return shown;
    }

    /// Whoever has to go further for the next chest than for this one hears where it is, and what for.
    static string TellOfNext(int level, GameRewardData reward)
    {
        var (last, next) = (MilestoneProgress.FindBefore(level), MilestoneProgress.FindFrom(level + 1));
        if (next - level <= level - last || MilestoneProgress.GetPrize(next) is not { } better) return "";
        return StringDataManager.I.GetString(Worth(better) >= Worth(reward) * Bigger ? "milestone_reward.next" : "milestone_reward.later", next);

        static decimal Worth(GameRewardData reward) => DataManager.I.GetWorthInCoins(reward) + DataManager.I.GetWorthOfEnergy(reward.energy);
    }
}
